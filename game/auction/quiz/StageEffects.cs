namespace Vantor;

/// <summary>How a door of the quiz answers a guess: confetti rains over the find, or dust settles on it.</summary>
static class StageEffects
{
    static readonly Vector3 above = new(0, 2.9f, -1.2f);

    public static void AddTo(AuctionSpaceView space)
    {
        var scale = space.Object.WorldScale.X;
        space.correctFeedbacks = Add("right", new()
        {
            Model = "confetti",
            Burst = 40,
            Most = 60,
            Rate = 16,
            Life = 2.4f,
            Speed = new Vector3(0, -0.6f, 0) * scale,
            Spread = new Vector3(0.7f, 0.5f, 0.5f) * scale,
            Gravity = 0.9f * scale,
            Size = new Vector3(0.5f, 0.5f, 0.3f) * scale,
            Tumble = 300,
        });
        space.wrongFeedbacks = Add("wrong", new()
        {
            Model = "puff",
            Burst = 10,
            Most = 12,
            Life = 1.5f,
            Speed = new Vector3(0, -1.3f, 0) * scale,
            Spread = new Vector3(0.3f, 0.2f, 0.2f) * scale,
            Size = new Vector3(0.2f, 0.7f, 1) * scale,
        });

        FeedbacksSystem Add(string name, ParticleStyle style) => new SceneObject(name, space.Object) { LocalPosition = above }.Add<FeedbacksSystem>(answer => answer.Add(new ParticleFeedback
        {
            particleSystem = answer.Object.Add<Particles>(pieces =>
            {
                pieces.PlaysAtOnce = false;
                pieces.Style = style with { Area = new Vector3(3.4f, 0.3f, 1.6f) * scale };
            }),
        }));
    }
}
