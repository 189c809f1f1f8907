namespace Vantor;

/// <summary>The effects in a storage unit after the player has guessed a price: confetti if the guess was right, and a dim light if it was wrong.</summary>
static class GuessThePriceEffects
{
    public static void AddEffects(AuctionSpaceView space)
    {
        var confetti = AddConfetti(space);
        space.correctFeedbacks = confetti.Object.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new ParticleFeedback { particleSystem = confetti }));

        var light = space.Object.GetInBranch<StorageUnitLight>()!;
        space.wrongFeedbacks = confetti.Object.Add<FeedbacksSystem>(feedbacks => feedbacks.Add(new LightsOutFeedback(light)));
    }

    /// <summary>Moves the confetti to the upper edge of what the camera in front of the item sees, so that it appears at once.</summary>
    public static void PlaceConfettiInView(AuctionSpaceView space)
    {
        // the camera may still be on its way there
        var screen = World.Current.Ui.ScreenSizeInPixels;
        var camera = space.thisCamera.GetView(screen.X / screen.Y);
        var distance = Vector3.Distance(camera.Position, space.focalPoint.Position);
        var heightAboveMiddle = distance * MathF.Tan(camera.VerticalFieldOfViewDegrees * MathF.PI / 360);
        space.correctFeedbacks!.Object.Position = camera.Position + camera.Direction * distance + camera.Up * heightAboveMiddle;
    }

    static ParticleEffect AddConfetti(AuctionSpaceView space)
    {
        // storage units have different sizes, and the confetti must fit
        var scale = space.Object.WorldScale.X;
        return new SceneObject("confetti", space.Object).Add<ParticleEffect>(particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = new()
            {
                ModelName = "confetti",
                ParticlesAtStart = 50,
                MaxParticleCount = 50,
                LifetimeSeconds = 2.4f,
                StartArea = new Vector3(2.6f, 0.5f, 0.6f) * scale,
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
