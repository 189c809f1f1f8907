namespace Engine;

/// <summary>Everything 3D that can be seen together, and its light. Each frame it picks what a view shows.</summary>
public sealed class Stage
{
    // below these sizes on the screen a thing is drawn with fewer triangles
    const float CoarseBelowPixels = 90, LeastBelowPixels = 18;

    // how far outside of the picture a moving thing may be whose shadow still reaches into it
    const float LongestShadow = 8;

    readonly List<StageGroup> groups = [];
    readonly Dictionary<MeshData, StageGroup> byMesh = new(ReferenceEqualityComparer.Instance);

    readonly List<Air> airs = [];

    /// <summary>The light now; what a scene's own <see cref="Air"/> says comes back with the next change there.</summary>
    public Lighting Lighting { get; set; } = Lighting.Day;

    /// <summary>Degrees by which the light has walked around with the viewer.</summary>
    public float LightTurn { get; set; }

    public Vector3 SunDirection => LightTurn == 0 ? Lighting.SunDirection : Lighting.Turn(Lighting.SunDirection, LightTurn);

    /// <summary>All lamps that are on.</summary>
    public List<Lamp> Lamps { get; } = [];

    internal void Enter(Air air)
    {
        airs.Add(air);
        Lighting = air.Lighting;
    }

    internal void Change(Air air)
    {
        if (airs.Count > 0 && airs[^1] == air)
            Lighting = air.Lighting;
    }

    internal void Leave(Air air)
    {
        var wasSeen = airs[^1] == air;
        airs.Remove(air);
        if (wasSeen)
            Lighting = airs.Count > 0 ? airs[^1].Lighting : Lighting.Day;
    }

    /// <summary>Seconds that the wind has blown; it moves trees and flags.</summary>
    public double Time { get; set; }

    /// <summary>Whether sky and haze are drawn; without them the ground stays clear.</summary>
    public bool HasSky { get; init; } = true;

    public int Count { get; private set; }

    readonly StageList[] seen = [.. Enum.GetValues<SurfaceKind>().Select(static _ => new StageList())];

    /// <summary>What the last call of <see cref="Prepare"/> found in view.</summary>
    public StageList Seen(SurfaceKind kind = SurfaceKind.Plain) => seen[(int)kind];

    /// <summary>Still things that cast a shadow; it only changes when <see cref="ShadowVersion"/> does.</summary>
    public StageList StillCasters { get; } = new();

    /// <summary>Moving things that cast a shadow now.</summary>
    public StageList MovingCasters { get; } = new();

    public int ShadowVersion { get; private set; }

    /// <summary>The box around all still things that cast shadows.</summary>
    public Box3 ShadowBounds { get; private set; } = Box3.Empty;

    /// <summary>Puts a mesh on the stage; one that belongs to an object follows it.</summary>
    public StageItem Add(in MeshLevels meshes, Palette palette, SceneObject? owner = null, bool castsShadow = true, bool isRestless = false)
    {
        if (!byMesh.TryGetValue(meshes.Full, out var group))
        {
            byMesh[meshes.Full] = group = new StageGroup(meshes);
            // drawn last, the land and the walls of a room need no work where something stands before them
            var at = groups.FindIndex(other => other.Order > group.Order);
            groups.Insert(at < 0 ? groups.Count : at, group);
        }
        var item = new StageItem(group, palette, owner) { CastsShadow = castsShadow, IsRestless = isRestless };
        group.Items.Add(item);
        Count++;
        return item;
    }

    public void Remove(StageItem item)
    {
        if (!item.Group.Items.Remove(item))
            return;
        Count--;
        if (item.IsInStillShadow)
            isShadowStale = true;
    }

    /// <summary>Lets go of the meshes that nothing on the stage has any more.</summary>
    internal void Tidy() => groups.RemoveAll(group => group.Items.Count == 0 && byMesh.Remove(group.Meshes.Full));

    bool isShadowStale = true;

    /// <summary>Lets all items follow their objects and picks what is to be drawn.</summary>
    /// <param name="height">Height of the picture in pixels.</param>
    /// <param name="layers">A bit for each layer that is shown.</param>
    public void Prepare(in View view, float widthToHeight, int height, Quality quality, int layers = -1)
    {
        var frustum = new Frustum(view.ToPicture(widthToHeight));
        var pixels = view.FieldOfView > 0 ? height / (2 * MathF.Tan(view.FieldOfView * MathF.PI / 360)) : height / view.Height;
        if (quality == Quality.Low)
            pixels /= 4;
        foreach (var list in seen)
            list.Clear();
        MovingCasters.Clear();
        for (var index = 0; index < groups.Count; index++)
            PickFrom(groups[index], frustum, view, pixels, layers);
        if (isShadowStale)
            RenewStillCasters();
    }

    void PickFrom(StageGroup group, in Frustum frustum, in View view, float pixels, int layers)
    {
        var shown = 0;
        foreach (var item in group.Items)
        {
            if (item.Follow(keepsShadow: HasSky))
                isShadowStale = true;
            item.Shown = null;
            if (!item.IsVisible || (layers >> item.Layer & 1) == 0)
                continue;
            if (item.CastsShadow && !item.IsInStillShadow && frustum.Sees(item.Centre, item.Radius + LongestShadow))
                MovingCasters.Add(item.Instance);
            if (!frustum.Sees(item.Centre, item.Radius))
                continue;
            var detail = FindDetail(item, view, pixels);
            (item.Shown, shown) = (detail, shown | 1 << (int)detail);
        }
        MovingCasters.Close(group.Meshes[FindCasterDetail(shown)]);
        for (var detail = MeshDetail.Full; detail <= MeshDetail.Least; detail++)
            if ((shown >> (int)detail & 1) != 0)
                Show(group, detail);
    }

    /// <summary>A shadow may hardly differ from what is shown, or it falls on the thing itself in stripes.</summary>
    /// <param name="shown">A bit for each detail with which the view shows such a mesh.</param>
    MeshDetail FindCasterDetail(int shown) => !HasSky ? MeshDetail.Full : shown is 0 or 1 << (int)MeshDetail.Least ? MeshDetail.Least : MeshDetail.Coarse;

    void Show(StageGroup group, MeshDetail detail)
    {
        foreach (var item in group.Items)
            if (item.Shown == detail)
                Seen(item.Kind).Add(item.Instance);
        foreach (var list in seen)
            list.Close(group.Meshes[detail]);
    }

    static MeshDetail FindDetail(StageItem item, in View view, float pixels)
    {
        var size = 2 * item.Radius * pixels / (view.FieldOfView > 0 ? Vector3.Distance(item.Centre, view.Position) : 1);
        return size >= CoarseBelowPixels ? MeshDetail.Full : size >= LeastBelowPixels ? MeshDetail.Coarse : MeshDetail.Least;
    }

    void RenewStillCasters()
    {
        isShadowStale = false;
        ShadowVersion++;
        ShadowBounds = Box3.Empty;
        StillCasters.Clear();
        foreach (var group in groups)
        {
            foreach (var item in group.Items)
            {
                if (!item.IsInStillShadow || !item.IsVisible)
                    continue;
                StillCasters.Add(new StageInstance(item.ShadowPlace, 0, 0, 0));
                ShadowBounds = ShadowBounds.Union(group.Bounds.Transform(item.ShadowPlace));
            }
            StillCasters.Close(HasSky ? group.Meshes.Coarse : group.Meshes.Full);
        }
    }
}
