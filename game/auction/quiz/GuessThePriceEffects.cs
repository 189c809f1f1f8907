namespace Vantor;

/// <summary>The effects in a storage unit after the player has guessed a price: confetti if the guess was right, and a dim light if it was wrong.</summary>
static class GuessThePriceEffects
{
    static readonly Vector3 confettiPosition = new(0, 2.9f, -2);

    public static void AddEffects(AuctionSpaceView space)
    {
        var confetti = AddConfetti(space);
        space.correctFeedbacks = confetti.Object.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new ParticleFeedback { particleSystem = confetti }));

        var light = space.Object.GetInBranch<StorageUnitLight>()!;
        space.wrongFeedbacks = confetti.Object.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new LightsOutFeedback(light)));
    }

    static ParticleEffect AddConfetti(AuctionSpaceView space)
    {
        // storage units have different sizes, and the confetti must fit
        var scale = space.Object.WorldScale.X;
        return new SceneObject("confetti", space.Object) { LocalPosition = confettiPosition }.Add<ParticleEffect>(particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = new()
            {
                ModelName = "confetti",
                ParticlesAtStart = 40,
                MaxParticleCount = 60,
                ParticlesPerSecond = 16,
                LifetimeSeconds = 2.4f,
                StartArea = new Vector3(3.4f, 0.3f, 1) * scale,
                Speed = new Vector3(0, -0.6f, 0) * scale,
                SpeedSpread = new Vector3(0.7f, 0.5f, 0.2f) * scale,
                Gravity = 0.9f * scale,
                SizeOverTime = new Vector3(0.5f, 0.5f, 0.3f) * scale,
                MaxTumbleDegreesPerSecond = 300,
            };
        });
    }

    sealed class LightsOutFeedback(StorageUnitLight light) : BaseFeedback
    {
        public override void PlayFeedback() => light.SwitchBulbOff();

        public override void StopFeedback()
        {
        }
    }
}
