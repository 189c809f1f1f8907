namespace Vantor;

/// <summary>The reactions of a unit to a guess: confetti falls over the item, or its light goes out.</summary>
static class QuizGuessEffects
{
    static readonly Vector3 above = new(0, 2.9f, -1.2f);

    sealed class LightsOutFeedback(UnitLight light) : BaseFeedback
    {
        public override void PlayFeedback() => light.SwitchBulbOff();

        public override void StopFeedback()
        {
        }
    }

    public static void AddTo(AuctionSpaceView space)
    {
        var scale = space.Object.WorldScale.X;
        var rain = new SceneObject("confetti", space.Object) { LocalPosition = above }.Add<ParticleEffect>(pieces =>
        {
            pieces.PlaysOnEnable = false;
            pieces.Style = new()
            {
                Model = "confetti",
                Burst = 40,
                MaxCount = 60,
                Rate = 16,
                Lifetime = 2.4f,
                Area = new Vector3(3.4f, 0.3f, 1.6f) * scale,
                Speed = new Vector3(0, -0.6f, 0) * scale,
                Spread = new Vector3(0.7f, 0.5f, 0.5f) * scale,
                Gravity = 0.9f * scale,
                Size = new Vector3(0.5f, 0.5f, 0.3f) * scale,
                TumbleSpeed = 300,
            };
        });
        space.correctFeedbacks = rain.Object.Add<FeedbacksSystem>(answer => answer.Add(new ParticleFeedback { particleSystem = rain }));
        space.wrongFeedbacks = rain.Object.Add<FeedbacksSystem>(answer => answer.Add(new LightsOutFeedback(space.Object.GetInBranch<UnitLight>()!)));
    }
}
