namespace Vantor.Feedbacks;

/// <summary>Plays a particle effect.</summary>
public class ParticleFeedback : BaseFeedback
{
    public ParticleEffect particleSystem = null!;

    public override void PlayFeedback() => particleSystem.Play();

    public override void StopFeedback() => particleSystem.Stop();
}
