namespace Engine;

/// <summary>All 3D objects that can be seen together, and their light. In each frame it selects those that a view shows.</summary>
public sealed class RenderScene
{
    // objects that are smaller than this on the screen are drawn with fewer triangles, or with the fewest
    const float CoarseBelowPixels = 90, LeastBelowPixels = 18;

    // how many metres outside the picture a moving object can be and still cast a shadow into it
    const float MaxShadowLength = 8;

    readonly List<SameMeshGroup> groups = [];
    readonly Dictionary<MeshData, SameMeshGroup> groupsByMesh = new(ReferenceEqualityComparer.Instance);

    readonly List<SceneLighting> sceneLightings = [];

    /// <summary>The current lighting. Effects can set it for a while, until a <see cref="SceneLighting"/> component changes it again.</summary>
    public Lighting Lighting { get; set; } = Lighting.Daylight;

    /// <summary>Degrees by which the light is rotated about the vertical axis, to keep its direction for a viewer who walks around.</summary>
    public float SunTurnDegrees { get; set; }

    public Vector3 TurnedSunDirection => SunTurnDegrees == 0 ? Lighting.SunDirection : Lighting.Rotate(Lighting.SunDirection, SunTurnDegrees);

    /// <summary>All lamps that are switched on.</summary>
    public List<Lamp> Lamps { get; } = [];

    internal void AddLighting(SceneLighting sceneLighting)
    {
        sceneLightings.Add(sceneLighting);
        Lighting = sceneLighting.LightingWhileEnabled;
    }

    internal void UpdateLighting(SceneLighting sceneLighting)
    {
        if (sceneLightings.Count > 0 && sceneLightings[^1] == sceneLighting)
            Lighting = sceneLighting.LightingWhileEnabled;
    }

    internal void RemoveLighting(SceneLighting sceneLighting)
    {
        var wasSeen = sceneLightings[^1] == sceneLighting;
        sceneLightings.Remove(sceneLighting);
        if (wasSeen)
            Lighting = sceneLightings.Count > 0 ? sceneLightings[^1].LightingWhileEnabled : Lighting.Daylight;
    }

    /// <summary>The time in seconds. It determines how the wind moves trees and flags.</summary>
    public double AnimationSeconds { get; set; }

    /// <summary>True if sky and haze are drawn. Otherwise the background stays transparent.</summary>
    public bool HasSky { get; init; } = true;

    public int ItemCount { get; private set; }

    readonly MeshInstanceList[] visibleInstances = [.. Enum.GetValues<SurfaceKind>().Select(static _ => new MeshInstanceList())];

    /// <summary>Returns the visible objects with this kind of surface, as the last call of <see cref="SelectVisible"/> has found them.</summary>
    public MeshInstanceList GetVisibleInstances(SurfaceKind kind = SurfaceKind.Plain) => visibleInstances[(int)kind];

    /// <summary>The objects that stand still and cast a shadow. Whenever this list changes, <see cref="ShadowVersion"/> increases.</summary>
    public MeshInstanceList StillShadowCasters { get; } = new();

    /// <summary>The objects that are moving and cast a shadow.</summary>
    public MeshInstanceList MovingShadowCasters { get; } = new();

    public int ShadowVersion { get; private set; }

    /// <summary>The box around all objects that stand still and cast a shadow.</summary>
    public Box3 ShadowBounds { get; private set; } = Box3.Empty;

    /// <summary>Adds a mesh to the 3D scene. If it has an owner, it moves with that object.</summary>
    public SceneMesh Add(in MeshDetailLevels meshes, ModelPalette palette, SceneObject? owner = null, bool castsShadow = true, bool isRestless = false)
    {
        if (!groupsByMesh.TryGetValue(meshes.Full, out var group))
        {
            groupsByMesh[meshes.Full] = group = new SameMeshGroup(meshes);
            // Finds the group's place in the drawing order. Land and the walls of a room are drawn last, so that pixels hidden behind other objects
            // cost nothing.
            var at = groups.FindIndex(other => other.DrawOrder > group.DrawOrder);
            groups.Insert(at < 0 ? groups.Count : at, group);
        }

        var item = new SceneMesh(group, palette, owner) { CastsShadow = castsShadow, MovesConstantly = isRestless };
        group.SceneMeshes.Add(item);
        ItemCount++;
        return item;
    }

    public void Remove(SceneMesh item)
    {
        if (!item.Group.SceneMeshes.Remove(item))
            return;

        ItemCount--;
        if (item.IsInStillShadow)
            isShadowStale = true;
    }

    /// <summary>Removes the meshes that no object on the 3D scene uses any more.</summary>
    internal void RemoveUnusedMeshes() => groups.RemoveAll(group => group.SceneMeshes.Count == 0 && groupsByMesh.Remove(group.DetailLevels.Full));

    bool isShadowStale = true;

    /// <summary>Moves all meshes to the places of their owners, and selects the meshes to be drawn.</summary>
    /// <param name="pictureHeight">Height of the picture in pixels.</param>
    /// <param name="layerMask">Bit mask of the layers that are shown; -1 for all.</param>
    public void SelectVisible(in CameraView view, float aspectRatio, int pictureHeight, RenderQuality quality, int layerMask = -1)
    {
        var frustum = new Frustum(view.GetViewProjectionMatrix(aspectRatio));
        var pixelsPerMetre = view.VerticalFieldOfViewDegrees > 0
            ? pictureHeight / (2 * MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360))
            : pictureHeight / view.Height;
        if (quality == RenderQuality.Low)
            pixelsPerMetre /= 4;
        foreach (var list in visibleInstances)
            list.Clear();
        MovingShadowCasters.Clear();
        for (var index = 0; index < groups.Count; index++)
            SelectFromGroup(groups[index], frustum, view, pixelsPerMetre, layerMask);
        if (isShadowStale)
            RenewStillCasters();
    }

    void SelectFromGroup(SameMeshGroup group, in Frustum frustum, in CameraView view, float pixelsPerMetre, int layerMask)
    {
        var shownDetails = 0;
        foreach (var item in group.SceneMeshes)
        {
            if (item.FollowOwner(keepsShadow: HasSky))
                isShadowStale = true;
            item.ShownDetail = null;
            if (!item.IsVisible || (layerMask >> item.Layer & 1) == 0)
                continue;
            if (item.CastsShadow && !item.IsInStillShadow && frustum.Intersects(item.Centre, item.Radius + MaxShadowLength))
                MovingShadowCasters.Add(item.Instance);
            if (!frustum.Intersects(item.Centre, item.Radius))
                continue;
            var detail = FindDetail(item, view, pixelsPerMetre);
            item.ShownDetail = detail;
            shownDetails = shownDetails | 1 << (int)detail;
        }

        MovingShadowCasters.EndRange(group.DetailLevels[FindCasterDetail(shownDetails)]);
        for (var detail = MeshDetail.Full; detail <= MeshDetail.Lowest; detail++)
            if ((shownDetails >> (int)detail & 1) != 0)
                AddVisible(group, detail);
    }

    /// <summary>Returns the level of detail for the shadows of a mesh. It must be close to that of the visible mesh;
    /// otherwise the shadow would fall on the object itself in stripes.</summary>
    /// <param name="shownDetails">A bit for each level of detail in which the view shows the mesh.</param>
    MeshDetail FindCasterDetail(int shownDetails) =>
        !HasSky ? MeshDetail.Full : shownDetails is 0 or 1 << (int)MeshDetail.Lowest ? MeshDetail.Lowest : MeshDetail.Coarse;

    void AddVisible(SameMeshGroup group, MeshDetail detail)
    {
        foreach (var item in group.SceneMeshes)
            if (item.ShownDetail == detail)
                GetVisibleInstances(item.SurfaceKind).Add(item.Instance);
        foreach (var list in visibleInstances)
            list.EndRange(group.DetailLevels[detail]);
    }

    static MeshDetail FindDetail(SceneMesh item, in CameraView view, float pixelsPerMetre)
    {
        var size = 2 * item.Radius * pixelsPerMetre / (view.VerticalFieldOfViewDegrees > 0 ? Vector3.Distance(item.Centre, view.Position) : 1);
        return size >= CoarseBelowPixels ? MeshDetail.Full : size >= LeastBelowPixels ? MeshDetail.Coarse : MeshDetail.Lowest;
    }

    void RenewStillCasters()
    {
        isShadowStale = false;
        ShadowVersion++;
        ShadowBounds = Box3.Empty;
        StillShadowCasters.Clear();
        foreach (var group in groups)
        {
            foreach (var item in group.SceneMeshes)
            {
                if (!item.IsInStillShadow || !item.IsVisible)
                    continue;
                StillShadowCasters.Add(new MeshInstance(item.ShadowMatrix, 0, 0, 0));
                ShadowBounds = ShadowBounds.Union(group.Bounds.Transform(item.ShadowMatrix));
            }

            StillShadowCasters.EndRange(HasSky ? group.DetailLevels.Coarse : group.DetailLevels.Full);
        }
    }
}
