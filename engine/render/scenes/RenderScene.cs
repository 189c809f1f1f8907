namespace Engine;

/// <summary>All 3D objects that can be seen together, and their light. In each frame it selects those that a view shows.</summary>
public sealed class RenderScene
{
    // objects that are smaller than this on the screen are drawn with fewer triangles, or with the fewest
    const float CoarseBelowPixels = 90, LowestBelowPixels = 18;

    // how many metres outside the picture a moving object can be and still cast a shadow into it
    const float MaxShadowLength = 8;

    /// <summary>One group for each mesh, in the order in which they are drawn.</summary>
    readonly List<SameMeshGroup> groups = [];
    readonly Dictionary<MeshData, SameMeshGroup> groupsByMesh = new(ReferenceEqualityComparer.Instance);
    readonly MeshInstanceList[] visibleInstances = [.. Enum.GetValues<SurfaceKind>().Select(static _ => new MeshInstanceList())];
    bool isStillShadowMapOutdated = true;

    /// <summary>The enabled components that set the lighting. The last one determines it.</summary>
    readonly List<SceneLighting> sceneLightings = [];

    /// <summary>The current lighting. Effects can set it for a while, until a <see cref="SceneLighting"/> component changes it again.</summary>
    public Lighting Lighting { get; set; } = Lighting.Daylight;

    /// <summary>How much all colours fade to grey in any lighting, from 0 to 1. Surfaces that glow keep their colour.</summary>
    public float Greyness { get; set; }

    /// <summary>Degrees by which the light is rotated about the vertical axis, to keep its direction for a viewer who walks around.</summary>
    public float SunTurnDegrees { get; set; }

    public Vector3 TurnedSunDirection => SunTurnDegrees == 0 ? Lighting.SunDirection : Lighting.Rotate(Lighting.SunDirection, SunTurnDegrees);

    /// <summary>All lamps that are switched on.</summary>
    public List<Lamp> Lamps { get; } = [];

    /// <summary>The time in seconds. It determines how the wind moves trees and flags.</summary>
    public double AnimationSeconds { get; set; }

    /// <summary>True if sky and haze are drawn. Otherwise the background stays transparent.</summary>
    public bool HasSky { get; init; } = true;

    /// <summary>True for a small picture of a single object, which has an exact shadow that follows each movement. Only such pictures have no sky.</summary>
    bool HasExactShadows => !HasSky;

    public int ItemCount { get; private set; }

    /// <summary>The objects that stand still and cast a shadow. Whenever this list changes, <see cref="StillShadowVersion"/> increases.</summary>
    public MeshInstanceList StillShadowCasters { get; } = new();

    /// <summary>The objects that are moving and cast a shadow.</summary>
    public MeshInstanceList MovingShadowCasters { get; } = new();

    public int StillShadowVersion { get; private set; }

    /// <summary>The box around all objects that stand still and cast a shadow.</summary>
    public Box3 ShadowBounds { get; private set; } = Box3.Empty;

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
        var wasCurrent = sceneLightings[^1] == sceneLighting;
        sceneLightings.Remove(sceneLighting);
        if (wasCurrent)
            Lighting = sceneLightings.Count > 0 ? sceneLightings[^1].LightingWhileEnabled : Lighting.Daylight;
    }

    /// <summary>Returns the visible objects with this kind of surface, as the last call of <see cref="SelectVisible"/> has found them.</summary>
    public MeshInstanceList GetVisibleInstances(SurfaceKind kind = SurfaceKind.Plain) => visibleInstances[(int)kind];

    /// <summary>Adds a mesh to the 3D scene. If it has an owner, it moves with that object.</summary>
    public SceneMesh Add(in MeshDetailLevels detailLevels, ModelPalette palette, SceneObject? owner = null,
        bool castsShadow = true, bool movesConstantly = false)
    {
        if (!groupsByMesh.TryGetValue(detailLevels.Full, out var group))
            group = AddGroup(detailLevels);

        var mesh = new SceneMesh(group, palette, owner) { CastsShadow = castsShadow, MovesConstantly = movesConstantly };
        group.SceneMeshes.Add(mesh);
        ItemCount++;
        return mesh;
    }

    /// <summary>Adds an empty group at its place in the drawing order.</summary>
    SameMeshGroup AddGroup(in MeshDetailLevels detailLevels)
    {
        var group = new SameMeshGroup(detailLevels);
        groupsByMesh[detailLevels.Full] = group;

        var nextIndex = groups.FindIndex(other => other.DrawOrder > group.DrawOrder);
        if (nextIndex >= 0)
            groups.Insert(nextIndex, group);
        else
            groups.Add(group);
        return group;
    }

    public void Remove(SceneMesh mesh)
    {
        if (!mesh.Group.SceneMeshes.Remove(mesh))
            return;

        ItemCount--;
        if (mesh.IsInStillShadowMap)
            isStillShadowMapOutdated = true;
    }

    /// <summary>Removes the meshes that no object on the 3D scene uses any more.</summary>
    internal void RemoveUnusedMeshes()
    {
        foreach (var group in groups)
            if (group.SceneMeshes.Count == 0)
                groupsByMesh.Remove(group.DetailLevels.Full);
        groups.RemoveAll(static group => group.SceneMeshes.Count == 0);
    }

    /// <summary>Moves all meshes to the places of their owners, and selects the meshes to be drawn.</summary>
    /// <param name="pictureHeight">Height of the picture in pixels.</param>
    /// <param name="layerMask">Bit mask of the layers that are shown; -1 for all.</param>
    public void SelectVisible(in CameraView view, float aspectRatio, int pictureHeight, RenderQuality quality, int layerMask = -1)
    {
        foreach (var list in visibleInstances)
            list.Clear();
        MovingShadowCasters.Clear();

        var frustum = new Frustum(view.GetViewProjectionMatrix(aspectRatio));
        var pixelsPerMetre = GetPixelsPerMetre(view, pictureHeight);

        // low quality draws even objects that are four times as large with fewer triangles
        if (quality == RenderQuality.Low)
            pixelsPerMetre /= 4;

        for (var index = 0; index < groups.Count; index++)
            SelectFromGroup(groups[index], frustum, view, pixelsPerMetre, layerMask);
        if (isStillShadowMapOutdated)
            RenewStillShadowCasters();
    }

    /// <summary>Returns how many pixels of the picture one metre covers. In a view with perspective, this applies to objects one metre away.</summary>
    static float GetPixelsPerMetre(in CameraView view, int pictureHeight)
    {
        if (!view.HasPerspective)
            return pictureHeight / view.Height;

        var halfFieldOfView = view.VerticalFieldOfViewDegrees * MathF.PI / 360;
        return pictureHeight / (2 * MathF.Tan(halfFieldOfView));
    }

    /// <summary>Moves all objects that share a mesh, and selects those that are visible or cast a shadow into the picture.</summary>
    void SelectFromGroup(SameMeshGroup group, in Frustum frustum, in CameraView view, float pixelsPerMetre, int layerMask)
    {
        // a bit for each level of detail in which the picture shows the mesh
        var shownDetailBits = 0;
        foreach (var mesh in group.SceneMeshes)
        {
            mesh.FollowOwner();

            var hasStillShadowChanged = mesh.UpdateStillShadow(showsEveryMove: HasExactShadows);
            if (hasStillShadowChanged)
                isStillShadowMapOutdated = true;

            mesh.ShownDetail = null;
            var isOnShownLayer = (layerMask >> mesh.Layer & 1) != 0;
            if (!mesh.IsVisible || !isOnShownLayer)
                continue;

            var castsMovingShadow = mesh.CastsShadow && !mesh.IsInStillShadowMap;
            if (castsMovingShadow && frustum.Intersects(mesh.Centre, mesh.Radius + MaxShadowLength))
                MovingShadowCasters.Add(mesh.Instance);

            if (frustum.Intersects(mesh.Centre, mesh.Radius))
            {
                var detail = ChooseDetail(mesh, view, pixelsPerMetre);
                mesh.ShownDetail = detail;
                shownDetailBits |= GetBit(detail);
            }
        }

        var shadowDetail = ChooseShadowDetail(shownDetailBits);
        MovingShadowCasters.SetMeshOfNewInstances(group.DetailLevels[shadowDetail]);
        for (var detail = MeshDetail.Full; detail <= MeshDetail.Lowest; detail++)
            if ((shownDetailBits & GetBit(detail)) != 0)
                AddVisible(group, detail);
    }

    static int GetBit(MeshDetail detail) => 1 << (int)detail;

    /// <summary>Returns the level of detail for the shadows of a mesh. It must be close to that of the visible mesh; otherwise the shadow would fall on the
    /// object itself in stripes.</summary>
    /// <param name="shownDetailBits">A bit for each level of detail in which the view shows the mesh.</param>
    MeshDetail ChooseShadowDetail(int shownDetailBits)
    {
        if (HasExactShadows)
            return MeshDetail.Full;

        var isShownInDetail = (shownDetailBits & ~GetBit(MeshDetail.Lowest)) != 0;
        return isShownInDetail ? MeshDetail.Coarse : MeshDetail.Lowest;
    }

    /// <summary>Adds the objects of a group that are shown in a level of detail to the lists of visible objects.</summary>
    void AddVisible(SameMeshGroup group, MeshDetail detail)
    {
        foreach (var mesh in group.SceneMeshes)
            if (mesh.ShownDetail == detail)
                GetVisibleInstances(mesh.SurfaceKind).Add(mesh.Instance);

        foreach (var list in visibleInstances)
            list.SetMeshOfNewInstances(group.DetailLevels[detail]);
    }

    /// <summary>Returns the level of detail that fits the size of a mesh in the picture.</summary>
    static MeshDetail ChooseDetail(SceneMesh mesh, in CameraView view, float pixelsPerMetre)
    {
        var sizeInPixels = 2 * mesh.Radius * pixelsPerMetre;
        if (view.HasPerspective)
            sizeInPixels /= Vector3.Distance(mesh.Centre, view.Position);

        return sizeInPixels switch
        {
            >= CoarseBelowPixels => MeshDetail.Full,
            >= LowestBelowPixels => MeshDetail.Coarse,
            _ => MeshDetail.Lowest,
        };
    }

    /// <summary>Lists the objects whose shadows are drawn once for all, because they stand still.</summary>
    void RenewStillShadowCasters()
    {
        isStillShadowMapOutdated = false;
        StillShadowVersion++;
        ShadowBounds = Box3.Empty;
        StillShadowCasters.Clear();

        foreach (var group in groups)
        {
            foreach (var mesh in group.SceneMeshes)
                if (mesh.IsInStillShadowMap && mesh.IsVisible)
                {
                    StillShadowCasters.Add(new MeshInstance(mesh.StillShadowMatrix));
                    ShadowBounds = ShadowBounds.Union(group.Bounds.Transform(mesh.StillShadowMatrix));
                }

            // all objects of the group cast the shadow of the same mesh
            var shadowMesh = HasExactShadows ? group.DetailLevels.Full : group.DetailLevels.Coarse;
            StillShadowCasters.SetMeshOfNewInstances(shadowMesh);
        }
    }
}
