namespace Engine;

/// <summary>How the particles of an effect look and move.</summary>
public sealed record ParticleStyle
{
    /// <summary>The model of a particle. If it has skins, the particles use them in turn.</summary>
    public required string ModelName { get; init; }

    /// <summary>The number of particles that appear together when the effect starts.</summary>
    public int ParticlesAtStart { get; init; }

    /// <summary>The number of particles that appear per second while the effect plays.</summary>
    public float ParticlesPerSecond { get; init; }

    /// <summary>The largest number of particles at the same time.</summary>
    public int MaxParticleCount { get; init; } = 40;

    /// <summary>The lifetime of a particle in seconds.</summary>
    public float LifetimeSeconds { get; init; } = 1;

    /// <summary>By how much the longest and the shortest lifetime differ from <see cref="LifetimeSeconds"/>, as a fraction of it.</summary>
    public float LifetimeSpread { get; init; }

    /// <summary>The size of the area in which particles appear.</summary>
    public Vector3 StartArea { get; init; }

    /// <summary>True if the upper edges of the start area are round, like those of a cloud. False for a box.</summary>
    public bool HasRoundTop { get; init; }

    /// <summary>The average speed of new particles, in metres per second.</summary>
    public Vector3 Speed { get; init; } = Vector3.UnitY;

    /// <summary>How much the speed of new particles differs at random from the average, on each axis, in metres per second.</summary>
    public Vector3 SpeedSpread { get; init; }

    /// <summary>The speed at which new particles move away from the centre, in metres per second. Above 0, they appear at the edge of their area, so
    /// that an object inside doesn't hide them.</summary>
    public float OutwardSpeed { get; init; }

    /// <summary>The downward acceleration of particles, in metres per second squared. Below 0 they rise.</summary>
    public float Gravity { get; init; }

    /// <summary>The fraction of its speed that a particle loses per second.</summary>
    public float Drag { get; init; }

    /// <summary>The highest speed at which a particle rotates, in degrees per second.</summary>
    public float MaxTumbleDegreesPerSecond { get; init; }

    /// <summary>A particle's size at the beginning, in the middle and at the end of its lifetime, as a multiple of the model's size. Smoke and other soft
    /// particles needn't shrink at the end, because they fade.</summary>
    public Vector3 SizeOverTime { get; init; } = new(1, 1, 0);

    /// <summary>By how much the largest and the smallest particles differ from the average size, as a fraction of it.</summary>
    public float SizeSpread { get; init; }

    public static readonly ParticleStyle Smoke = new()
    {
        ModelName = "puff",
        ParticlesPerSecond = 2.2f,
        MaxParticleCount = 12,
        LifetimeSeconds = 3.4f,
        Speed = new(0.25f, 0.9f, 0),
        SpeedSpread = new(0.15f, 0.15f, 0.15f),
        SizeOverTime = new(0.3f, 1, 1.7f),
    };

    public static readonly ParticleStyle Dust = new()
    {
        ModelName = "puff",
        ParticlesAtStart = 18,
        LifetimeSeconds = 0.9f,
        StartArea = new(3, 0, 3),
        Speed = new(0, 0.8f, 0),
        SpeedSpread = new(3.2f, 0.5f, 3.2f),
        Drag = 2.5f,
        SizeOverTime = new(0.5f, 1.4f, 2.1f),
    };

    /// <summary>The water of a fountain.</summary>
    public static readonly ParticleStyle Spray = new()
    {
        ModelName = "drop",
        ParticlesPerSecond = 34,
        MaxParticleCount = 40,
        LifetimeSeconds = 1.05f,
        Speed = new(0, 3.6f, 0),
        SpeedSpread = new(1.1f, 0.4f, 1.1f),
        Gravity = 9,
        SizeOverTime = new(0.22f, 0.34f, 0.5f),
    };

    public static readonly ParticleStyle Sparkles = new()
    {
        ModelName = "spark",
        ParticlesAtStart = 24,
        LifetimeSeconds = 1.4f,
        StartArea = new(3, 2, 3),
        Speed = new(0, 1.4f, 0),
        SpeedSpread = new(0.6f, 0.5f, 0.6f),
        SizeOverTime = new(0, 1, 0),
        MaxTumbleDegreesPerSecond = 180,
    };

    public static readonly ParticleStyle Confetti = new()
    {
        ModelName = "confetti",
        ParticlesAtStart = 60,
        MaxParticleCount = 60,
        LifetimeSeconds = 2.6f,
        StartArea = new(1, 0, 1),
        Speed = new(0, 9, 0),
        SpeedSpread = new(4, 3, 4),
        Gravity = 7,
        Drag = 1.1f,
        SizeOverTime = new(2.4f, 2.4f, 1),
        MaxTumbleDegreesPerSecond = 540,
    };
}
