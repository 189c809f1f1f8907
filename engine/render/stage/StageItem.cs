namespace Engine;

/// <summary>A mesh on a stage, with its place and its colours.</summary>
public sealed class StageItem
{
    const int StepsUntilStill = 20;
    const float SmallMove = 1;

    readonly SceneObject? owner;
    int knownPlacementVersion = -1;
    int stepsWithoutMove;
    bool isNew = true;
    Matrix4x4 place = Matrix4x4.Identity, shadowPlace;

    internal StageItem(StageGroup group, Palette palette, SceneObject? owner)
    {
        (Group, Palette, this.owner) = (group, palette, owner);
        Measure();
    }

    internal StageGroup Group { get; }

    public Palette Palette { get; set; }

    /// <summary>How much white is mixed into the colours, from 0 to 1.</summary>
    public float Highlight { get; set; }

    /// <summary>Metres that the object has walked, by which its legs swing. For a soft object, how much it has faded, from 0 to 1.</summary>
    public float Motion { get; set; }

    public bool IsVisible { get; set; } = true;
    public bool CastsShadow { get; init; } = true;

    /// <summary>True for an object that moves nearly all the time. Its shadow is drawn anew in each frame.</summary>
    public bool MovesConstantly { get; init; }

    /// <summary>A number from 0 to 31. Each view shows only some layers.</summary>
    public int Layer { get; set; }

    /// <summary>The item's position, rotation and scale in the world. An item with an owner moves with that object.</summary>
    public Matrix4x4 Place
    {
        get => place;
        set
        {
            if (place == value)
                return;
            place = value;
            stepsWithoutMove = 0;
            Measure();
        }
    }

    internal Vector3 Centre { get; private set; }
    internal float Radius { get; private set; }

    /// <summary>True if the item's shadow is part of the shadow map that is drawn once for all still objects.</summary>
    internal bool IsInStillShadow { get; private set; }

    internal Matrix4x4 ShadowPlace => shadowPlace;

    internal SurfaceKind Kind => Palette.Kind;

    /// <summary>The level of detail in which the last view shows it; null if it isn't visible.</summary>
    internal MeshDetail? Shown { get; set; }

    internal StageInstance Instance => new(place, Palette.Row, Group.SpotDensity, Highlight, Motion);

    /// <summary>Moves the item to the place of its owner. Returns true if the shadow map of the still objects must be drawn anew.</summary>
    /// <param name="keepsShadow">True if that shadow map should be drawn as seldom as possible. Small movements are then ignored until the object
    /// stands still, and constantly moving objects aren't part of the map.</param>
    internal bool UpdatePlace(bool keepsShadow)
    {
        if (owner is not null && owner.PlacementVersion != knownPlacementVersion)
        {
            Place = owner.LocalToWorld;
            Layer = owner.Layer;
            knownPlacementVersion = owner.PlacementVersion;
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
            (isNew, stepsWithoutMove) = (false, StepsUntilStill);
        if (stepsWithoutMove < StepsUntilStill)
        {
            stepsWithoutMove++;
            if (!IsInStillShadow || Vector3.Distance(place.Translation, shadowPlace.Translation) < SmallMove && stepsWithoutMove < StepsUntilStill)
                return false;
            if (stepsWithoutMove < StepsUntilStill)
            {
                IsInStillShadow = false;
                return true;
            }
        }
        if (IsInStillShadow && shadowPlace == place)
            return false;
        (IsInStillShadow, shadowPlace) = (true, place);
        return true;
    }

    void Measure()
    {
        Centre = Vector3.Transform(Group.Bounds.Centre, place);
        var scale = MathF.Max(new Vector3(place.M11, place.M12, place.M13).LengthSquared(),
            MathF.Max(new Vector3(place.M21, place.M22, place.M23).LengthSquared(), new Vector3(place.M31, place.M32, place.M33).LengthSquared()));
        Radius = Group.Bounds.Size.Length() / 2 * MathF.Sqrt(scale);
    }
}
