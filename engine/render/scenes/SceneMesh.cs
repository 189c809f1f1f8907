namespace Engine;

/// <summary>A mesh on a 3D scene, with its place and its colours.</summary>
public sealed class SceneMesh
{
    const int StepsUntilStill = 20;
    const float MaxSmallMove = 1;

    readonly SceneObject? owner;
    int knownPlacementVersion = -1;
    int stepsWithoutMove;
    bool isNew = true;
    Matrix4x4 worldMatrix = Matrix4x4.Identity, shadowMatrix;

    internal SceneMesh(SameMeshGroup group, ModelPalette palette, SceneObject? owner)
    {
        Group = group;
        Palette = palette;
        this.owner = owner;
        UpdateBounds();
    }

    internal SameMeshGroup Group { get; }

    public ModelPalette Palette { get; set; }

    /// <summary>How much white is mixed into the colours, from 0 to 1.</summary>
    public float HighlightStrength { get; set; }

    /// <summary>For an object that walks, the metres that it has walked, which determine how far its legs swing. For smoke and other soft objects, how much
    /// they have faded, from 0 to 1.</summary>
    public float WalkedMetresOrFade { get; set; }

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
            UpdateBounds();
        }
    }

    internal Vector3 Centre { get; private set; }
    internal float Radius { get; private set; }

    /// <summary>True if the mesh's shadow is part of the shadow map that is drawn once for all still objects.</summary>
    internal bool IsInStillShadow { get; private set; }

    internal Matrix4x4 ShadowMatrix => shadowMatrix;

    internal SurfaceKind SurfaceKind => Palette.SurfaceKind;

    /// <summary>The level of detail that <see cref="RenderScene.SelectVisible"/> has chosen for the mesh; null if the camera doesn't see the mesh.</summary>
    internal MeshDetail? ShownDetail { get; set; }

    internal MeshInstance Instance => new(worldMatrix, Palette.RowInPaletteTexture, Group.DirtSpotsPerMetre, HighlightStrength, WalkedMetresOrFade);

    /// <summary>Moves the mesh to the place of its owner. Returns true if the shadow map of the still objects must be drawn anew.</summary>
    /// <param name="keepsShadow">True to draw that shadow map anew less often: it leaves out moving objects, and ignores movements below one metre until the
    /// object stands still. False to draw it anew after every movement.</param>
    internal bool FollowOwner(bool keepsShadow)
    {
        if (owner is not null && owner.PlacementChangeCount != knownPlacementVersion)
        {
            WorldMatrix = owner.LocalToWorld;
            Layer = owner.Layer;
            knownPlacementVersion = owner.PlacementChangeCount;
        }

        if (!CastsShadow || MovesConstantly && keepsShadow)
            return false;

        if (!IsVisible)
        {
            var wasSeen = IsInStillShadow;
            IsInStillShadow = false;
            return wasSeen;
        }

        if (isNew || !keepsShadow)
        {
            isNew = false;
            stepsWithoutMove = StepsUntilStill;
        }

        if (stepsWithoutMove < StepsUntilStill)
        {
            stepsWithoutMove++;
            if (!IsInStillShadow || Vector3.Distance(worldMatrix.Translation, shadowMatrix.Translation) < MaxSmallMove && stepsWithoutMove < StepsUntilStill)
                return false;

            if (stepsWithoutMove < StepsUntilStill)
            {
                IsInStillShadow = false;
                return true;
            }
        }

        if (IsInStillShadow && shadowMatrix == worldMatrix)
            return false;

        IsInStillShadow = true;
        shadowMatrix = worldMatrix;
        return true;
    }

    void UpdateBounds()
    {
        Centre = Vector3.Transform(Group.Bounds.Centre, worldMatrix);
        var scale = MathF.Max(new Vector3(worldMatrix.M11, worldMatrix.M12, worldMatrix.M13).LengthSquared(),
            MathF.Max(new Vector3(worldMatrix.M21, worldMatrix.M22, worldMatrix.M23).LengthSquared(),
                new Vector3(worldMatrix.M31, worldMatrix.M32, worldMatrix.M33).LengthSquared()));
        Radius = Group.Bounds.Size.Length() / 2 * MathF.Sqrt(scale);
    }
}
