namespace Vantor;

/// <summary>Shows people who walk past the pawnshop's window. Some of them stop and look in while no buyer is there. All walk to the right with the same
/// speed and at a distance from each other, so that none seems to walk through another one.</summary>
public sealed class PedestrianAnimation : Component
{
    /// <summary>X positions in metres: of both ends of the path, which the walls beside the window hide, and of the middle of the window.</summary>
    const float PathLeftEnd = -4.4f, PathRightEnd = 3.6f, WindowMiddle = -0.7f;

    /// <summary>The path is so near that the upper edge of the window hides nobody's head from a camera that looks down.</summary>
    const float PathZ = -5.4f;

    /// <summary>How far from the middle of the window pedestrians can stop.</summary>
    const float MaxStopDistance = 1.6f;
    const float WalkSpeed = 1.1f, MinDistance = 3.5f;

    static readonly string[] modelNames = ["player_character1", "player_character4", "player_character7"];

    public PawnshopDoor door = null!;

    readonly List<Pedestrian> pedestrians = [];

    protected override void OnCreated()
    {
        foreach (var modelName in modelNames)
        {
            var pedestrian = new Pedestrian { Body = BuildBody(modelName) };
            WaitAtLeftEnd(pedestrian);
            pedestrians.Add(pedestrian);
        }

        // the first one is already on the way, so that the street isn't empty when the room opens
        pedestrians[0].IsWaiting = false;
        pedestrians[0].PositionX = WindowMiddle - MaxStopDistance;
    }

    ModelView BuildBody(string modelName) => new SceneObject("passer-by", Object).Add<ModelView>(view =>
    {
        view.ModelName = modelName;
        view.CastsShadow = false;
        view.MovesConstantly = true;
    });

    /// <summary>Lets a pedestrian wait for some seconds behind the wall to the left of the window.</summary>
    void WaitAtLeftEnd(Pedestrian pedestrian)
    {
        var random = World.Random;
        pedestrian.IsWaiting = true;
        pedestrian.WalkStartTime = World.Time.ScaledSeconds + 1 + 5 * random.NextSingle();
        pedestrian.PositionX = PathLeftEnd;
        pedestrian.Body.Object.LocalPosition = new(PathLeftEnd, 0, PathZ);

        // one of three pedestrians stops and looks in
        var stopsAtWindow = random.Next(3) == 0;
        pedestrian.StopPositionX = stopsAtWindow ? PickPositionAtWindow(random) : null;

        // isn't used if the pedestrian doesn't stop
        pedestrian.RemainingStopSeconds = 1 + random.NextSingle();
    }

    /// <summary>Returns a point at which a pedestrian has just finished a step.</summary>
    static float PickPositionAtWindow(Random random) =>
        WalkingPeople.RoundToSteps(WindowMiddle + MaxStopDistance * (2 * random.NextSingle() - 1));

    protected override void OnStep()
    {
        foreach (var pedestrian in pedestrians)
        {
            if (pedestrian.IsWaiting && !CanStartWalk(pedestrian))
                continue;

            pedestrian.IsWaiting = false;
            pedestrian.IsLookingIn = IsAtStop(pedestrian) && pedestrian.RemainingStopSeconds > 0 && (pedestrian.IsLookingIn || CanLookIn(pedestrian));
            if (pedestrian.IsLookingIn)
                Stand(pedestrian);
            else
                Walk(pedestrian);

            if (pedestrian.PositionX > PathRightEnd)
                WaitAtLeftEnd(pedestrian);
        }
    }

    /// <summary>Returns whether a pedestrian has reached the point where this pedestrian wants to look in. Most pedestrians have none.</summary>
    static bool IsAtStop(Pedestrian pedestrian)
    {
        const float tolerance = 0.05f;
        return pedestrian.StopPositionX is { } stopX && MathF.Abs(pedestrian.PositionX - stopX) < tolerance;
    }

    bool CanStartWalk(Pedestrian pedestrian) => World.Time.ScaledSeconds >= pedestrian.WalkStartTime
        && !pedestrians.Exists(static other => !other.IsWaiting && other.PositionX < PathLeftEnd + MinDistance);

    /// <summary>Returns whether a pedestrian can stop at the window: no buyer is in the shop, and no other pedestrian follows closely.</summary>
    bool CanLookIn(Pedestrian pedestrian)
    {
        foreach (var other in pedestrians)
        {
            // all walk to the right, so those who follow are further left
            var metresToFollower = pedestrian.PositionX - other.PositionX;
            var followsClosely = !other.IsWaiting && metresToFollower is > 0 and < MinDistance;
            if (followsClosely)
                return false;
        }

        return !door.HasBuyerInside;
    }

    /// <summary>Lets a pedestrian stand still and look into the pawnshop.</summary>
    void Stand(Pedestrian pedestrian)
    {
        pedestrian.RemainingStopSeconds -= World.Time.DeltaSeconds;
        pedestrian.Body.Object.LocalPosition = new(pedestrian.PositionX, 0, PathZ);
        pedestrian.Body.Object.LocalEulerAngles = default;
    }

    void Walk(Pedestrian pedestrian)
    {
        pedestrian.PositionX += WalkSpeed * World.Time.DeltaSeconds;
        var height = pedestrian.Body.MoveLegs(pedestrian.PositionX);
        pedestrian.Body.Object.LocalPosition = new(pedestrian.PositionX, height, PathZ);

        // looks in the direction of the walk
        pedestrian.Body.Object.LocalEulerAngles = new(0, 90, 0);
    }

    sealed class Pedestrian
    {
        public required ModelView Body;
        public float PositionX;

        /// <summary>True while the pedestrian is behind the wall to the left of the window.</summary>
        public bool IsWaiting;
        public double WalkStartTime;

        /// <summary>Where the pedestrian stops to look in; null for a pedestrian who doesn't stop.</summary>
        public float? StopPositionX;
        public float RemainingStopSeconds;
        public bool IsLookingIn;
    }
}
