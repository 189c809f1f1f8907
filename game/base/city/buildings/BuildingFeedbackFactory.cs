namespace Vantor;

/// <summary>Creates the effects that buildings and lots play when they are tapped or changed.</summary>
public static class BuildingFeedbackFactory
{
    /// <summary>Dust that rises at the foot of a building while it changes. It is low, so that the player sees the building.</summary>
    public static readonly ParticleStyle ConstructionDust = ParticleStyle.Dust with
    {
        ModelName = "dust_piece",
        ParticlesAtStart = 16,
        ParticlesPerSecond = 26,
        MaxParticleCount = 50,
        StartArea = new(9, 0.3f, 9),
        Speed = new(0, 0.5f, 0),
        SpeedSpread = new(1.2f, 0.3f, 1.2f),
        SizeOverTime = new(2, 5, 7),
    };

    /// <summary>The same dust on the smaller area of a parking spot.</summary>
    public static readonly ParticleStyle ParkingSpotDust = ConstructionDust with { StartArea = new(4, 0.5f, 6) };

    /// <summary>Seconds in which a scaffold sinks into the ground, before another one rises in its place.</summary>
    public const float SinkSeconds = 0.25f;

    /// <summary>The height of a model that has sunk into the ground, as a fraction of its normal height. A height of 0 isn't possible.</summary>
    public const float SunkHeight = 0.01f;

    /// <summary>Dust that spreads from the foot of the walls.</summary>
    static readonly ParticleStyle wallDust = ParticleStyle.Dust with
    {
        ModelName = "dust_cloud",
        ParticlesAtStart = 26,
        StartArea = new(1, 0, 1),
        Speed = new(0, 0.4f, 0),
        SpeedSpread = new(0.7f, 0.3f, 0.7f),
        OutwardSpeed = 2.4f,

        // the parts overlap, so that they look like one cloud
        SizeOverTime = new(0.9f, 1.5f, 1.9f),
        SizeSpread = 0.4f,
    };

    /// <summary>Sparkles around a building.</summary>
    static readonly ParticleStyle sparkles = ParticleStyle.Sparkles with { StartArea = new(1, 1, 1), OutwardSpeed = 1, SizeOverTime = new(1.4f, 2.6f, 0) };

    static readonly ParticleStyle confetti = ParticleStyle.Confetti with
    {
        ParticlesAtStart = 110,
        MaxParticleCount = 110,
        StartArea = new(1, 1, 1),
        OutwardSpeed = 2,

        // the last pieces reach the ground shortly before the popup with the results opens
        LifetimeSeconds = 4.2f,
        Gravity = 4.5f,
    };

    /// <summary>A thick cloud of dust, which covers everything behind it after <see cref="SecondsUntilHidden"/>, and then clears away.</summary>
    static readonly ParticleStyle thickDust = new()
    {
        ModelName = "dust_cloud",
        LifetimeSeconds = 1.4f,
        Speed = new(0, 0.6f, 0),
        SpeedSpread = new(0.5f, 0.4f, 0.5f),
        HasRoundTop = true,
        SizeSpread = 0.35f,
    };

    const float SecondsUntilHidden = 0.5f;

    /// <summary>The width of the cloud above an object, as a fraction of the object's width. A wider cloud would look like a box.</summary>
    const float TopCloudFraction = 0.7f;

    /// <summary>Seconds after the end of <see cref="HideInDust"/> until the player sees the new object through the dust.</summary>
    public const float DustClearingSeconds = 0.5f;

    /// <summary>Seconds after <see cref="ShowPackedBuilding"/> until the box has left the lot.</summary>
    public const float PackedBuildingSeconds = 1.7f;

    /// <summary>
    /// Hides an object in a cloud of dust. The returned task ends when the object is invisible, so that the caller can replace it. The dust then clears away.
    /// </summary>
    /// <param name="size">The width, height and depth of the object.</param>
    /// <param name="isSmall">Whether the cloud is hardly larger than the object. For changes that are less important than others.</param>
    public static Task HideInDust(SceneObject place, Vector3 size, bool isSmall = false)
    {
        // the dust is around the object and above it, because the object would hide dust inside it
        const int partsAtSides = 130, partsAbove = 55;
        var (margin, outwardSpeed, partScale) = isSmall ? (0f, 0.1f, 0.8f) : (0.3f, 0.2f, 1f);
        var area = size + new Vector3(margin, 0, margin);
        var topArea = new Vector3(area.X, 0, area.Z) * TopCloudFraction;
        AddThickDust(place, area, height: area.Y / 2, partsAtSides, outwardSpeed, partScale);
        AddThickDust(place, topArea, height: area.Y, partsAbove, outwardSpeed: 0, partScale);
        return Wait.Seconds(SecondsUntilHidden);
    }

    static void AddThickDust(SceneObject place, Vector3 area, float height, int partCount, float outwardSpeed, float partScale)
    {
        var cloud = new SceneObject("thick dust", place) { LocalPosition = new(0, height, 0) };

        // a wider object has no more parts of dust than a narrow one, so they must be larger to cover it
        const float widthForNormalSize = 4.6f;
        var partSize = MathF.Max(area.X, area.Z) / widthForNormalSize;
        cloud.Add<ParticleEffect>(effect => effect.Style = thickDust with
        {
            ParticlesAtStart = partCount,
            MaxParticleCount = partCount,
            StartArea = area,
            OutwardSpeed = outwardSpeed,
            SizeOverTime = new Vector3(0.6f, 1.25f, 0.4f) * partSize * partScale,
        });
        cloud.World.Routines.Start(RemoveAfterLifetime(cloud));
    }

    static IEnumerator RemoveAfterLifetime(SceneObject cloud)
    {
        yield return new WaitSeconds(thickDust.LifetimeSeconds);
        cloud.NullIfDestroyed()?.Destroy();
    }

    /// <summary>Shows the box into which a building was packed. While the dust clears away, balloons lift it off the lot.</summary>
    public static void ShowPackedBuilding(SceneObject lot)
    {
        const float secondsUntilVisible = 0.45f, flightSeconds = 2.2f, heightAboveScreen = 40;
        var box = new SceneObject("packed building", lot);
        box.Add<ModelView>(static view =>
        {
            view.ModelName = "packed_building";
            view.MovesConstantly = true;
        });
        box.TweenLocalPosition(new(0, heightAboveScreen, 0), flightSeconds, Ease.QuadIn, delay: secondsUntilVisible).OnEnd = box.Destroy;
    }

    public static ParticlesFeedback CreateDust(BuildingView building) => new(building.Object, wallDust, getSize: building.GetModelSize);

    public static ParticlesFeedback CreateSparkles(BuildingView building) => new(building.Object, sparkles, getSize: building.GetModelSize);

    public static ParticlesFeedback CreateConfetti(BuildingView building) => new(building.Object, confetti, getSize: building.GetModelSize);
}

/// <summary>Makes a building's model bounce, once or until the effect is stopped.</summary>
public sealed class BounceFeedback(BuildingView building, bool repeats = false) : BaseFeedback
{
    const float BounceSeconds = 0.55f;

    /// <summary>How much higher the model gets at first, as a fraction of its height.</summary>
    const float BounceStrength = 0.2f;

    /// <summary>How quickly the model swings up and down.</summary>
    const float BounceSpeed = 12;

    /// <summary>How quickly the movement gets weaker.</summary>
    const float FadeSpeed = 6;

    Routine? bounceRoutine;

    /// <summary>Whether the model bounces again when the current bounce has ended.</summary>
    bool bouncesAgain;

    bool IsRepeatedBounceRunning => repeats && bounceRoutine is { IsDone: false };

    public override void PlayFeedback()
    {
        bouncesAgain = repeats;

        // a building gets several minor levels per second, and each of them plays this effect
        if (IsRepeatedBounceRunning)
            return;

        bounceRoutine?.Stop();
        bounceRoutine = feedbacksSystem.StartRoutine(AnimateBounce());
    }

    /// <summary>Stops the effect. A model that bounces again and again finishes its last bounce, so that its size doesn't change suddenly.</summary>
    public override void StopFeedback()
    {
        bouncesAgain = false;
        if (!IsRepeatedBounceRunning)
            StopAtNormalSize();
    }

    void StopAtNormalSize()
    {
        bounceRoutine?.Stop();
        building.ModelStretch = 0;
    }

    IEnumerator AnimateBounce()
    {
        var elapsedSeconds = 0f;
        while (elapsedSeconds < BounceSeconds)
        {
            building.ModelStretch = GetStretch(elapsedSeconds);
            yield return null;

            elapsedSeconds += building.World.Time.DeltaSeconds;
            if (bouncesAgain)
                elapsedSeconds %= BounceSeconds;
        }

        building.ModelStretch = 0;
    }

    /// <summary>Returns how much higher than normal the model is, as a fraction of its height.</summary>
    static float GetStretch(float elapsedSeconds)
    {
        // the movement gets weaker and weaker
        var strength = MathF.Exp(-elapsedSeconds * FadeSpeed);

        // the model is never lower than normal, because its shadow isn't redrawn and would darken it
        var jumpHeight = MathF.Abs(MathF.Sin(elapsedSeconds * BounceSpeed));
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
