namespace Engine;

/// <summary>One mesh that stands on a stage.</summary>
public sealed class StageItem
{
    const int StepsUntilStill = 20;
    const float SmallMove = 1;

    readonly SceneObject? owner;
    int seenVersion = -1;
    int stillFor;
    bool isNew = true;
    Matrix4x4 place = Matrix4x4.Identity, shadowPlace;

    internal StageItem(StageGroup group, Palette palette, SceneObject? owner)
    {
        (Group, Palette, this.owner) = (group, palette, owner);
        Measure();
    }

    internal StageGroup Group { get; }

    public Palette Palette { get; set; }

    /// <summary>Mixes white in: 0 leaves the colours, 1 is all white.</summary>
    public float Highlight { get; set; }

    /// <summary>Metres that it has walked: its legs follow. Something soft fades by it instead, from 0 to 1.</summary>
    public float Motion { get; set; }

    public bool IsVisible { get; set; } = true;
    public bool CastsShadow { get; init; } = true;

    /// <summary>It never stands still for long: its shadow is drawn anew in each frame.</summary>
    public bool IsRestless { get; init; }

    /// <summary>Which views show it.</summary>
    public int Layer { get; set; }

    /// <summary>From the mesh to the world; an item that belongs to an object follows that.</summary>
    public Matrix4x4 Place
    {
        get => place;
        set
        {
            if (place == value)
                return;
            place = value;
            stillFor = 0;
            Measure();
        }
    }

    internal Vector3 Centre { get; private set; }
    internal float Radius { get; private set; }

    /// <summary>Whether its shadow is part of the one that is kept for all still things.</summary>
    internal bool IsInStillShadow { get; private set; }

    internal Matrix4x4 ShadowPlace => shadowPlace;

    internal SurfaceKind Kind => Palette.Kind;

    /// <summary>With which of its meshes the last view shows it; null where it doesn't.</summary>
    internal MeshDetail? Shown { get; set; }

    internal StageInstance Instance => new(place, Palette.Row, Group.Spots, Highlight, Motion);

    /// <summary>Follows its object. True when the shadow of the still things has to be drawn anew.</summary>
    /// <param name="keepsShadow">Whether that is much work: then small moves wait, and what is restless has no part in it.</param>
    internal bool Follow(bool keepsShadow)
    {
        if (owner is not null && owner.PlacementVersion != seenVersion)
        {
            Place = owner.ToWorld;
            Layer = owner.Layer;
            seenVersion = owner.PlacementVersion;
        }
        if (!CastsShadow || IsRestless && keepsShadow)
            return false;
        if (!IsVisible)
        {
            var wasSeen = IsInStillShadow;
            IsInStillShadow = false;
            return wasSeen;
        }
        if (isNew || !keepsShadow)
            (isNew, stillFor) = (false, StepsUntilStill);
        if (stillFor < StepsUntilStill)
        {
            stillFor++;
            if (!IsInStillShadow || Vector3.Distance(place.Translation, shadowPlace.Translation) < SmallMove && stillFor < StepsUntilStill)
                return false;
            if (stillFor < StepsUntilStill)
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
