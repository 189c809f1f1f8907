namespace Vantor.Feedbacks;

/// <summary>Lets confetti, dust or sparkles fly.</summary>
public class ParticleFeedback : BaseFeedback
{
    public Particles particleSystem = null!;

    public override void PlayFeedback() => particleSystem.Play();

    public override void StopFeedback() => particleSystem.Stop();
}
