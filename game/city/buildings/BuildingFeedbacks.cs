using System.Collections;
using System.Numerics;
using Engine;
using Vantor.Audio;
using Vantor.Feedbacks;

namespace Vantor;

/// <summary>Ways in which buildings and lots answer.</summary>
public static class BuildingFeedbacks
{
    /// <summary>Dust that hangs over a place while people work there.</summary>
    public static readonly ParticleStyle WorkDust = ParticleStyle.Dust with
    {
        Burst = 6,
        Rate = 14,
        Most = 40,
        Area = new(9, 2, 9),
        Spread = new(1.2f, 0.6f, 1.2f),
        Life = 1.1f,
    };

    public static FeedbacksSystem AddFeedbacks(this SceneObject owner, params List<BaseFeedback> feedbacks) => owner.Add<FeedbacksSystem>(system => system.feedbacks = feedbacks);

    public static AudioFeedback Sound(AudioList clip) => new() { data = new() { audioClip = clip } };
}

/// <summary>Squashes an object and lets it swing back: once, or until it is stopped.</summary>
public sealed class BounceFeedback(SceneObject target, bool repeats = false) : BaseFeedback
{
    const float Seconds = 0.55f, Strength = 0.16f;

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
            var share = MathF.Sin(time * 20) * MathF.Exp(-time * 6) * Strength;
            target.LocalScale = new Vector3(1 + share * 0.5f, 1 - share, 1 + share * 0.5f);
            yield return null;
        }
        target.LocalScale = Vector3.One;
    }
}

/// <summary>Lets dust, smoke or confetti fly; its pieces are made when they are first needed.</summary>
public sealed class ParticlesFeedback(SceneObject owner, ParticleStyle style, Vector3 place = default) : BaseFeedback
{
    Particles? particles;

    public override void PlayFeedback()
    {
        particles ??= new SceneObject("particles", owner) { LocalPosition = place }.Add<Particles>(one => (one.Style, one.PlaysAtOnce) = (style, false));
        particles.Play();
    }

    public override void StopFeedback() => particles.OrNone()?.Stop();
}
