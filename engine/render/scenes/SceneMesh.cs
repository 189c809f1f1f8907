namespace Engine;

/// <summary>A mesh on a 3D scene, with its place and its colours.</summary>
public sealed class SceneMesh
{
    // a mesh that hasn't moved for this many steps stands still
    const int StepsUntilStill = 20;

    // while a mesh has moved by less than this, its old shadow stays in the shadow map of the still objects
    const float MaxShadowLagMetres = 1;

    readonly SceneObject? owner;
    int knownPlacementChangeCount = -1;

    // the steps since the mesh last moved, counted up to StepsUntilStill
    int stepsWithoutMove;
    bool isNew = true;
    Matrix4x4 worldMatrix = Matrix4x4.Identity;

    // the graphics card receives one number for both, so a mesh has only one of them
    float walkedMetresOrTransparency;

    internal SceneMesh(SameMeshGroup group, ModelPalette palette, SceneObject? owner)
    {
        Group = group;
        Palette = palette;
        this.owner = owner;
        UpdateBoundingBall();
    }

    internal SameMeshGroup Group { get; }

    public ModelPalette Palette { get; set; }

    /// <summary>How much white is mixed into the colours, from 0 to 1.</summary>
    public float HighlightStrength { get; set; }

    /// <summary>The distance that the mesh has walked. It determines how far legs and arms swing.</summary>
    public float WalkedMetres
    {
        get => walkedMetresOrTransparency;
        set => walkedMetresOrTransparency = value;
    }

    /// <summary>How transparent a mesh with a soft surface is, such as smoke or glass, from 0 (least) to 1 (invisible). Other surfaces are never
    /// transparent.</summary>
    public float Transparency
    {
        set => walkedMetresOrTransparency = value;
    }

    public bool IsVisible { get; set; } = true;
    public bool CastsShadow { get; init; } = true;

    /// <summary>True for an object that moves nearly all the time. Its shadow is drawn anew in each frame.</summary>
    public bool MovesConstantly { get; init; }

    /// <summary>The number of the mesh's layer, from 0 to 31. Each view shows only some layers.</summary>
    public int Layer { get; set; }

    /// <summary>The mesh's position, rotation and scale in the world. A mesh with an owner moves with that object.</summary>
    public Matrix4x4 WorldMatrix
    {
        get => worldMatrix;
        set
        {
            if (worldMatrix == value)
                return;

            worldMatrix = value;
            stepsWithoutMove = 0;
            UpdateBoundingBall();
        }
    }

    /// <summary>The centre of the ball that encloses the mesh in the world.</summary>
    internal Vector3 Centre { get; private set; }

    /// <summary>The radius of the ball that encloses the mesh in the world.</summary>
    internal float Radius { get; private set; }

    /// <summary>True if the mesh's shadow is part of the shadow map that is drawn once for all objects that stand still.</summary>
    internal bool IsInStillShadowMap { get; private set; }

    /// <summary>The place at which the shadow map of the still objects shows this mesh.</summary>
    internal Matrix4x4 StillShadowMatrix { get; private set; }

    internal SurfaceKind SurfaceKind => Palette.SurfaceKind;

    /// <summary>The level of detail that <see cref="RenderScene.SelectVisible"/> has chosen for the mesh; null if the camera doesn't see the mesh.</summary>
    internal MeshDetail? ShownDetail { get; set; }

    internal MeshInstance Instance =>
        new(worldMatrix, Palette.RowInPaletteTexture, Group.DirtSpotsPerMetre, HighlightStrength, walkedMetresOrTransparency);

    /// <summary>Moves the mesh to the place and the layer of its owner.</summary>
    internal void FollowOwner()
    {
        if (owner is null || owner.PlacementChangeCount == knownPlacementChangeCount)
            return;

        WorldMatrix = owner.LocalToWorld;
        Layer = owner.Layer;
        knownPlacementChangeCount = owner.PlacementChangeCount;
    }

    /// <summary>Adds the mesh to the shadow map of the still objects when it stands still, and removes it when it moves away. Must be called in each step.
    /// Returns true if that map must be drawn anew.</summary>
    /// <param name="showsEveryMove">True to keep the mesh in that map, and to draw the map anew after every movement.</param>
    internal bool UpdateStillShadow(bool showsEveryMove)
    {
        var isNeverInMap = !CastsShadow || MovesConstantly && !showsEveryMove;
        if (isNeverInMap)
            return false;
        if (!IsVisible)
            return RemoveFromStillShadowMap();

        // a new mesh counts as still from the beginning
        if (isNew || showsEveryMove)
        {
            isNew = false;
            stepsWithoutMove = StepsUntilStill;
        }

        return IsInStillShadowMap ? UpdatePlaceInStillShadowMap() : AddToStillShadowMapIfStill();
    }

    bool AddToStillShadowMapIfStill()
    {
        var standsStill = stepsWithoutMove == StepsUntilStill;
        if (standsStill)
            return PlaceInStillShadowMap();

        stepsWithoutMove++;
        return false;
    }

    /// <summary>Corrects the place of the shadow when the mesh stands still again, and removes the shadow when the mesh moves away from it.</summary>
    bool UpdatePlaceInStillShadowMap()
    {
        stepsWithoutMove = Math.Min(stepsWithoutMove + 1, StepsUntilStill);
        var standsStill = stepsWithoutMove == StepsUntilStill;
        if (standsStill)
            return PlaceInStillShadowMap();

        // compares the centres, because a part that swings around its pivot also moves away
        var centreOfShadowCaster = Vector3.Transform(Group.Bounds.Centre, StillShadowMatrix);
        var movesAway = Vector3.Distance(Centre, centreOfShadowCaster) >= MaxShadowLagMetres;
        return movesAway && RemoveFromStillShadowMap();
    }

    /// <summary>Puts the mesh at its current place in the shadow map of the still objects. Returns false if it is there already.</summary>
    bool PlaceInStillShadowMap()
    {
        if (IsInStillShadowMap && StillShadowMatrix == worldMatrix)
            return false;

        IsInStillShadowMap = true;
        StillShadowMatrix = worldMatrix;
        return true;
    }

    /// <summary>Removes the mesh from the shadow map of the still objects. Returns false if it isn't there.</summary>
    bool RemoveFromStillShadowMap()
    {
        var wasInMap = IsInStillShadowMap;
        IsInStillShadowMap = false;
        return wasInMap;
    }

    void UpdateBoundingBall()
    {
        Centre = Vector3.Transform(Group.Bounds.Centre, worldMatrix);

        // each of these is as long as the mesh's scale on that axis
        var xAxis = new Vector3(worldMatrix.M11, worldMatrix.M12, worldMatrix.M13);
        var yAxis = new Vector3(worldMatrix.M21, worldMatrix.M22, worldMatrix.M23);
        var zAxis = new Vector3(worldMatrix.M31, worldMatrix.M32, worldMatrix.M33);
        var largestSquaredScale = MathF.Max(xAxis.LengthSquared(), MathF.Max(yAxis.LengthSquared(), zAxis.LengthSquared()));
        Radius = Group.Bounds.Size.Length() / 2 * MathF.Sqrt(largestSquaredScale);
    }
}
