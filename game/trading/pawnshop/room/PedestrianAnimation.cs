namespace Vantor;

/// <summary>Shows silhouettes of people who walk past the pawnshop's window. Some of them stop and look in.</summary>
public sealed class PedestrianAnimation : Component
{
    const float PathEnd = 7.5f, WindowMiddle = -0.7f, HalfWindowWidth = 2;

    static readonly string[] modelStates = ["", "hat", "bun"];

    readonly List<Pedestrian> walkers = [];

    protected override void OnCreated()
    {
        for (var index = 0; index < modelStates.Length; index++)
        {
            var body = new SceneObject("passer-by", Object);
            body.Add<ModelView>(view =>
            {
                view.ModelName = "pawnshop_passer";
                view.ModelStateName = modelStates[index];
                view.CastsShadow = false;
                view.MovesConstantly = true;
            });
            var walker = new Pedestrian { Body = body };
            StartWalk(walker);
            walker.PositionX = -PathEnd + index * 4;
            walkers.Add(walker);
        }
    }

    /// <summary>Lets a pedestrian walk past the window, from a random side and with a random speed.</summary>
    void StartWalk(Pedestrian walker)
    {
        var random = World.Random;
        var fromLeft = random.Next(2) == 0;
        walker.Speed = (0.8f + 0.7f * random.NextSingle()) * (fromLeft ? 1 : -1);
        walker.PositionX = (fromLeft ? -1 : 1) * (PathEnd + 5 * random.NextSingle());
        walker.StopPositionX = random.Next(3) == 0 ? WindowMiddle + HalfWindowWidth * (2 * random.NextSingle() - 1) : float.NaN;
        walker.RemainingStopSeconds = 1.5f + 2 * random.NextSingle();
    }

    protected override void OnStep()
    {
        var delta = World.Time.DeltaSeconds;
        foreach (var walker in walkers)
        {
            var stands = walker.RemainingStopSeconds > 0 && MathF.Abs(walker.PositionX - walker.StopPositionX) < 0.05f;
            if (stands)
                walker.RemainingStopSeconds -= delta;
            else
                walker.PositionX += walker.Speed * delta;
            walker.Body.LocalPosition = new(walker.PositionX, stands ? 0 : 0.05f * MathF.Abs(MathF.Sin(walker.PositionX * 3.4f)), -5.4f);
            walker.Body.LocalEulerAngles = new(0, stands ? 0 : walker.Speed > 0 ? 90 : -90, 0);
            if (MathF.Abs(walker.PositionX) > PathEnd + 5.5f)
                StartWalk(walker);
        }
    }

    sealed class Pedestrian
    {
        public required SceneObject Body;
        public float PositionX, Speed, StopPositionX, RemainingStopSeconds;
    }
}
