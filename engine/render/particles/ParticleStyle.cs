namespace Engine;

/// <summary>How the pieces of an effect look and fly.</summary>
public sealed record ParticleStyle
{
    /// <summary>The model of one piece; each piece takes one of its skins, if it has any.</summary>
    public required string Model { get; init; }

    /// <summary>Pieces that come at once when it starts.</summary>
    public int Burst { get; init; }

    /// <summary>Pieces that come each second while it plays.</summary>
    public float Rate { get; init; }

    /// <summary>Most pieces at a time.</summary>
    public int Most { get; init; } = 40;

    /// <summary>Seconds that a piece lives.</summary>
    public float Life { get; init; } = 1;

    /// <summary>Size of the place where pieces appear.</summary>
    public Vector3 Area { get; init; }

    /// <summary>Metres a second, and how much that differs on each axis.</summary>
    public Vector3 Speed { get; init; } = Vector3.UnitY;
    public Vector3 Spread { get; init; }

    /// <summary>Metres a second away from the middle. Where it is set, pieces come from the edge of their place: what stands there doesn't hide them.</summary>
    public float Outward { get; init; }

    /// <summary>Metres a second by which they fall faster each second; below 0 they rise.</summary>
    public float Gravity { get; init; }

    /// <summary>Share of the speed that the air takes each second.</summary>
    public float Drag { get; init; }

    /// <summary>Degrees a second, at most, that a piece tumbles.</summary>
    public float Tumble { get; init; }

    /// <summary>Size at the start, in the middle and at the end of its life. Soft pieces melt away meanwhile: they need not shrink.</summary>
    public Vector3 Size { get; init; } = new(1, 1, 0);

    public static readonly ParticleStyle Smoke = new()
    {
        Model = "puff",
        Rate = 2.2f,
        Most = 12,
        Life = 3.4f,
        Speed = new(0.25f, 0.9f, 0),
        Spread = new(0.15f, 0.15f, 0.15f),
        Size = new(0.3f, 1, 1.7f),
    };

    public static readonly ParticleStyle Dust = new()
    {
        Model = "puff",
        Burst = 18,
        Life = 0.9f,
        Area = new(3, 0, 3),
        Speed = new(0, 0.8f, 0),
        Spread = new(3.2f, 0.5f, 3.2f),
        Drag = 2.5f,
        Size = new(0.5f, 1.4f, 2.1f),
    };

    /// <summary>The water of a fountain.</summary>
    public static readonly ParticleStyle Spray = new()
    {
        Model = "drop",
        Rate = 34,
        Most = 40,
        Life = 1.05f,
        Speed = new(0, 3.6f, 0),
        Spread = new(1.1f, 0.4f, 1.1f),
        Gravity = 9,
        Size = new(0.22f, 0.34f, 0.5f),
    };

    public static readonly ParticleStyle Sparkles = new()
    {
        Model = "spark",
        Burst = 24,
        Life = 1.4f,
        Area = new(3, 2, 3),
        Speed = new(0, 1.4f, 0),
        Spread = new(0.6f, 0.5f, 0.6f),
        Size = new(0, 1, 0),
        Tumble = 180,
    };

    public static readonly ParticleStyle Confetti = new()
    {
        Model = "confetti",
        Burst = 60,
        Most = 60,
        Life = 2.6f,
        Area = new(1, 0, 1),
        Speed = new(0, 9, 0),
        Spread = new(4, 3, 4),
        Gravity = 7,
        Drag = 1.1f,
        Size = new(2.4f, 2.4f, 1),
        Tumble = 540,
    };
}
