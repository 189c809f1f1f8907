namespace Vantor;

/// <summary>Creates the effects that buildings and lots play when they are tapped or changed.</summary>
public static class BuildingFeedbacks
{
    /// <summary>Dust that rises while something is being built.</summary>
    public static readonly ParticleStyle WorkDust = ParticleStyle.Dust with
    {
        Burst = 6,
        Rate = 14,
        MaxCount = 40,
        Area = new(9, 2, 9),
        Spread = new(1.2f, 0.6f, 1.2f),
        Lifetime = 1.1f,
    };

    /// <summary>Dust that spreads from the foot of the walls.</summary>
    static readonly ParticleStyle footDust = ParticleStyle.Dust with
    {
        Burst = 26,
        Area = new(1, 0, 1),
        Speed = new(0, 0.9f, 0),
        Spread = new(0.7f, 0.5f, 0.7f),
        Outward = 3.4f,
        Size = new(1, 2.1f, 0),
    };

    /// <summary>Sparkles around a building.</summary>
    static readonly ParticleStyle shine = ParticleStyle.Sparkles with { Area = new(1, 1, 1), Outward = 1, Size = new(1.4f, 2.6f, 0) };

    static readonly ParticleStyle confetti = ParticleStyle.Confetti with { Area = new(1, 1, 1), Outward = 2 };

    public static ParticlesFeedback Dust(BuildingView building) => new(building.Object, footDust, size: building.GetModelSize);

    public static ParticlesFeedback Shine(BuildingView building) => new(building.Object, shine, size: building.GetModelSize);

    public static ParticlesFeedback Confetti(BuildingView building) => new(building.Object, confetti, size: building.GetModelSize);
}

/// <summary>Makes an object bounce, once or until the effect is stopped.</summary>
/// <param name="rises">Whether the object springs up from the ground. Used for new buildings.</param>
public sealed class BounceFeedback(SceneObject target, bool repeats = false, bool rises = false) : BaseFeedback
{
    const float Seconds = 0.55f, Strength = 0.2f, Hidden = 0.7f;

    Routine? swing;

    public override void PlayFeedback()
    {
        StopFeedback();
        swing = feedbacksSystem.StartRoutine(Swing());
    }

    public override void StopFeedback()
    {
        swing?.Stop();
        if (!target.IsDestroyed)
            target.LocalScale = Vector3.One;
    }

    IEnumerator Swing()
    {
        for (var time = 0f; time < Seconds; time = repeats ? (time + target.World.Time.Delta) % Seconds : time + target.World.Time.Delta)
        {
            // unless it rises, the object only gets larger than normal, because its cached shadow would darken a smaller one
            var squash = (rises ? MathF.Cos(time * 14) * Hidden : -MathF.Abs(MathF.Sin(time * 12)) * Strength) * MathF.Exp(-time * 6);
            var width = 1 - squash * 0.15f;
            target.LocalScale = new Vector3(width, 1 - squash, width);
            yield return null;
        }
        target.LocalScale = Vector3.One;
    }
}

/// <summary>Plays a particle effect. The particles are created when the effect is first played.</summary>
/// <param name="size">Returns the size of the object around which the particles appear. The style's area is multiplied by it. Null leaves the area
/// unchanged.</param>
public sealed class ParticlesFeedback(SceneObject owner, ParticleStyle style, Vector3 position = default, Func<Vector3>? size = null) : BaseFeedback
{
    ParticleEffect? particles;

    public override void PlayFeedback()
    {
        particles ??= new SceneObject("particles", owner) { LocalPosition = position }.Add<ParticleEffect>(effect =>
        {
            effect.Style = style;
            effect.PlaysOnEnable = false;
        });
        if (size is not null)
        {
            particles.Style = style with { Area = style.Area * size() };
            particles.Object.LocalPosition = position + new Vector3(0, particles.Style.Area.Y / 2, 0);
        }
        particles.Play();
    }

    public override void StopFeedback() => particles.OrNull()?.Stop();
}

/// <summary>Plays other effects when a building is finished. Plays none while the building is under construction or needs maintenance.</summary>
public sealed class BuildingFinishedFeedback(BuildingView building, params BaseFeedback[] celebration) : BaseFeedback
{
    public override void Initialize(FeedbacksSystem system)
    {
        base.Initialize(system);
        foreach (var feedback in celebration)
            feedback.Initialize(system);
    }

    public override void PlayFeedback()
    {
        if (building.GetBuildingStatus() is BuildingStatus.BUILDING or BuildingStatus.MAINTENANCE)
            return;
        foreach (var feedback in celebration)
            feedback.PlayFeedback();
    }

    public override void StopFeedback()
    {
        foreach (var feedback in celebration)
            feedback.StopFeedback();
    }
}
