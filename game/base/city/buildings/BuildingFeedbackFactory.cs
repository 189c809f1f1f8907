namespace Vantor;

/// <summary>Creates the effects that buildings and lots play when they are tapped or changed.</summary>
public static class BuildingFeedbackFactory
{
    /// <summary>Dust that rises while a building is under construction.</summary>
    public static readonly ParticleStyle ConstructionDust = ParticleStyle.Dust with
    {
        ModelName = "dust_piece",
        ParticlesAtStart = 24,
        ParticlesPerSecond = 40,
        MaxParticleCount = 80,
        StartArea = new(9, 1, 9),
        SpeedSpread = new(1.2f, 0.6f, 1.2f),
        LifetimeSeconds = 1.1f,
        SizeOverTime = new(5, 11, 15),
    };

    /// <summary>The same dust on the smaller area of a parking spot.</summary>
    public static readonly ParticleStyle ParkingSpotDust = ConstructionDust with { StartArea = new(4, 0.5f, 6) };

    /// <summary>Seconds after which the dust hides a building, a lot or a parking spot, so that its model can change.</summary>
    public const float SecondsUntilHidden = 0.3f;

    /// <summary>A large cloud of dust in front of a building. It hides the moment in which the building gets another model.</summary>
    public static readonly ParticleStyle CoveringDust = ConstructionDust with
    {
        ModelName = ParticleStyle.Dust.ModelName,
        ParticlesAtStart = 110,
        ParticlesPerSecond = 200,
        MaxParticleCount = 200,
        LifetimeSeconds = 0.75f,
        StartArea = new(9, 7.5f, 9),
        OutwardSpeed = 0.4f,
        SizeOverTime = new(3.1f, 3.4f, 3.4f),
    };

    /// <summary>A cloud of dust that hides a whole lot, with its trees, while the ground changes.</summary>
    public static readonly ParticleStyle LotDust = CoveringDust with
    {
        ParticlesAtStart = 60,
        ParticlesPerSecond = 70,
        MaxParticleCount = 100,
        StartArea = new(10, 3, 10),
        OutwardSpeed = 0,
        SizeOverTime = new(3.6f, 4.4f, 4.6f),
    };

    /// <summary>Dust that spreads from the foot of the walls.</summary>
    static readonly ParticleStyle wallDust = ParticleStyle.Dust with
    {
        ParticlesAtStart = 26,
        StartArea = new(1, 0, 1),
        Speed = new(0, 0.9f, 0),
        SpeedSpread = new(0.7f, 0.5f, 0.7f),
        OutwardSpeed = 3.4f,
        SizeOverTime = new(1, 2.1f, 0),
    };

    /// <summary>Sparkles around a building.</summary>
    static readonly ParticleStyle sparkles = ParticleStyle.Sparkles with { StartArea = new(1, 1, 1), OutwardSpeed = 1, SizeOverTime = new(1.4f, 2.6f, 0) };

    static readonly ParticleStyle confetti = ParticleStyle.Confetti with
    {
        StartArea = new(1, 1, 1),
        OutwardSpeed = 2,

        // the last pieces reach the ground shortly before the popup with the results opens
        LifetimeSeconds = 4.2f,
        Gravity = 4.5f,
    };

    public static ParticlesFeedback CreateDust(BuildingView building) => new(building.Object, wallDust, getSize: building.GetModelSize);

    public static ParticlesFeedback CreateSparkles(BuildingView building) => new(building.Object, sparkles, getSize: building.GetModelSize);

    public static ParticlesFeedback CreateConfetti(BuildingView building) => new(building.Object, confetti, getSize: building.GetModelSize);
}

/// <summary>Makes an object bounce, once or until the effect is stopped.</summary>
/// <param name="rises">Whether the object springs up from the ground. Used when a building gets a new model, for example after its repair.</param>
public sealed class BounceFeedback(SceneObject target, bool repeats = false, bool rises = false) : BaseFeedback
{
    const float BounceSeconds = 0.55f;

    /// <summary>How much the object's height changes at first, as a fraction of this height.</summary>
    const float BounceStrength = 0.2f, RiseStrength = 0.7f;

    /// <summary>How quickly the object swings up and down.</summary>
    const float BounceSpeed = 12, RiseSpeed = 14;

    /// <summary>How quickly the movement gets weaker.</summary>
    const float FadeSpeed = 6;

    Routine? bounceRoutine;

    /// <summary>Whether the object bounces again when the current bounce has ended.</summary>
    bool isRepeating;

    bool IsRepeatedBounceRunning => repeats && bounceRoutine is { IsDone: false };

    public override void PlayFeedback()
    {
        isRepeating = repeats;

        // a building gets several minor levels per second, and each of them plays this effect
        if (IsRepeatedBounceRunning)
            return;

        StopAtNormalSize();
        bounceRoutine = feedbacksSystem.StartRoutine(AnimateBounce());
    }

    /// <summary>Stops the effect. An object that bounces again and again finishes its last bounce, so that its size doesn't change suddenly.</summary>
    public override void StopFeedback()
    {
        isRepeating = false;
        if (!IsRepeatedBounceRunning)
            StopAtNormalSize();
    }

    void StopAtNormalSize()
    {
        bounceRoutine?.Stop();
        if (!target.IsDestroyed)
            target.LocalScale = Vector3.One;
    }

    IEnumerator AnimateBounce()
    {
        var time = 0f;
        while (time < BounceSeconds)
        {
            // the object gets a little wider while it is higher than normal
            var stretch = GetStretch(time);
            var width = 1 + stretch * 0.15f;
            target.LocalScale = new Vector3(width, 1 + stretch, width);
            yield return null;

            time += target.World.Time.DeltaSeconds;
            if (isRepeating)
                time %= BounceSeconds;
        }

        target.LocalScale = Vector3.One;
    }

    /// <summary>Returns how much higher than normal the object is, as a fraction of its height. Negative while it is lower.</summary>
    float GetStretch(float time)
    {
        // the movement gets weaker and weaker
        var strength = MathF.Exp(-time * FadeSpeed);

        // an object that rises is flat at first, and then swings around its normal height
        if (rises)
            return -MathF.Cos(time * RiseSpeed) * RiseStrength * strength;

        // all others are never lower than normal, because their shadow isn't redrawn and would darken them
        var jumpHeight = MathF.Abs(MathF.Sin(time * BounceSpeed));
        return jumpHeight * BounceStrength * strength;
    }
}

/// <summary>Plays a particle effect. The particles are created when the effect is first played.</summary>
/// <param name="getSize">Returns the size of the object around which the particles appear. The style's area is multiplied by it. Null leaves the area
/// unchanged.</param>
public sealed class ParticlesFeedback(SceneObject owner, ParticleStyle style, Vector3 position = default, Func<Vector3>? getSize = null) : BaseFeedback
{
    ParticleEffect? particles;

    public override void PlayFeedback()
    {
        particles ??= CreateParticles();
        if (getSize is not null)
            SetAreaForSize(particles, getSize());
        particles.Play();
    }

    ParticleEffect CreateParticles() => new SceneObject("particles", owner) { LocalPosition = position }.Add<ParticleEffect>(effect =>
    {
        effect.Style = style;
        effect.PlaysOnEnable = false;
    });

    /// <summary>Lets the particles appear around an object of this size that stands on the ground.</summary>
    void SetAreaForSize(ParticleEffect effect, Vector3 objectSize)
    {
        var area = style.StartArea * objectSize;
        effect.Style = style with { StartArea = area };

        // the position is the middle of the area
        effect.Object.LocalPosition = position + new Vector3(0, area.Y / 2, 0);
    }

    public override void StopFeedback() => particles.NullIfDestroyed()?.Stop();
}

/// <summary>Plays the given effects, unless the building is still in the storage or under construction, or needs maintenance.</summary>
public sealed class BuildingFinishedFeedback(BuildingView building, params BaseFeedback[] effects) : BaseFeedback
{
    public override void Initialize(FeedbacksSystem system)
    {
        base.Initialize(system);
        foreach (var feedback in effects)
            feedback.Initialize(system);
    }

    public override void PlayFeedback()
    {
        // a building from the storage gets its lot when the server has placed it, and plays these effects then
        var isInStorage = building.buildingSaveData is { lotConfigId: null or "" };
        if (isInStorage || building.GetBuildingStatus() is BuildingStatus.BUILDING or BuildingStatus.MAINTENANCE)
            return;

        foreach (var feedback in effects)
            feedback.PlayFeedback();
    }

    public override void StopFeedback()
    {
        foreach (var feedback in effects)
            feedback.StopFeedback();
    }
}
