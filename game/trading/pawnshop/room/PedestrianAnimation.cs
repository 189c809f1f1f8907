namespace Vantor;

/// <summary>Shows people who walk past the pawnshop's window in both directions. Some of them stop and look in while no buyer is there. Those who walk in the
/// same direction have the same speed and keep a distance, and the others walk farther away, so that none seems to walk through another one.</summary>
public sealed class PedestrianAnimation : Component
{
    /// <summary>X positions in metres: of both ends of the path, which the walls beside the window hide, and of the middle of the window.</summary>
    const float PathLeftEnd = -4.4f, PathRightEnd = 3.6f, WindowMiddle = -0.7f;
    const float PathMetres = PathRightEnd - PathLeftEnd;

    /// <summary>The Z positions of those who walk to the right and to the left. Both are so near that the upper edge of the window hides nobody's head from a
    /// camera that looks down.</summary>
    const float NearPathZ = -5.4f, FarPathZ = -6.2f;

    /// <summary>How far from the middle of the window pedestrians can stop.</summary>
    const float MaxStopDistance = 1.6f;

    /// <summary>The least distance between two who walk in the same direction, and the one that is needed for the first of them to stop.</summary>
    const float MinDistance = 1.5f, MinDistanceForStop = 4.5f;
    const float WalkSpeed = 1.7f;

    /// <summary>How long pedestrians stay behind a wall before they come back.</summary>
    const float MinWaitSeconds = 2, MaxWaitSeconds = 24;

    static readonly string[] modelNames =
        ["player_character1", "player_character2", "player_character4", "player_character5", "player_character6", "player_character7"];

    public PawnshopDoor door = null!;

    readonly List<Pedestrian> pedestrians = [];

    protected override void OnCreated()
    {
        foreach (var modelName in modelNames)
        {
            // every second pedestrian walks to the left
            var walksToRight = pedestrians.Count % 2 == 0;
            var pedestrian = new Pedestrian { Body = BuildBody(modelName), WalksToRight = walksToRight };
            WaitAtStart(pedestrian);
            pedestrians.Add(pedestrian);
        }

        // the first one is already on the way, so that the street isn't empty when the room opens
        pedestrians[0].IsWaiting = false;
        pedestrians[0].WalkedMetres = PathMetres / 4;
    }

    ModelView BuildBody(string modelName) => new SceneObject("passer-by", Object).Add<ModelView>(view =>
    {
        view.ModelName = modelName;
        view.CastsShadow = false;
        view.MovesConstantly = true;
    });

    /// <summary>Lets a pedestrian wait for some seconds behind the wall at the start of the path.</summary>
    void WaitAtStart(Pedestrian pedestrian)
    {
        var random = World.Random;
        var waitSeconds = Maths.Lerp(MinWaitSeconds, MaxWaitSeconds, random.NextSingle());
        pedestrian.IsWaiting = true;
        pedestrian.WalkStartTime = World.Time.ScaledSeconds + waitSeconds;
        pedestrian.WalkedMetres = 0;
        PlaceBody(pedestrian, height: 0);

        // one of three pedestrians stops and looks in
        var stopsAtWindow = random.Next(3) == 0;
        pedestrian.MetresToStop = stopsAtWindow ? PickStopAtWindow(pedestrian, random) : null;

        // one to two seconds, only used if the pedestrian stops
        pedestrian.RemainingStopSeconds = 1 + random.NextSingle();
    }

    /// <summary>Returns the way to a point in front of the window at which a pedestrian has just finished a step.</summary>
    static float PickStopAtWindow(Pedestrian pedestrian, Random random)
    {
        var metresToMiddle = pedestrian.WalksToRight ? WindowMiddle - PathLeftEnd : PathRightEnd - WindowMiddle;
        return WalkingPeople.RoundToSteps(metresToMiddle + MaxStopDistance * (2 * random.NextSingle() - 1));
    }

    protected override void OnStep()
    {
        foreach (var pedestrian in pedestrians)
        {
            if (pedestrian.IsWaiting && !CanStartWalk(pedestrian))
                continue;

            pedestrian.IsWaiting = false;

            // a pedestrian who already looks in stays there, even if a buyer comes
            var wantsToLookIn = IsAtStop(pedestrian) && pedestrian.RemainingStopSeconds > 0;
            pedestrian.IsLookingIn = wantsToLookIn && (pedestrian.IsLookingIn || CanLookIn(pedestrian));
            if (pedestrian.IsLookingIn)
                Stand(pedestrian);
            else
                Walk(pedestrian);

            var isAtEndOfPath = pedestrian.WalkedMetres > PathMetres;
            if (isAtEndOfPath)
                WaitAtStart(pedestrian);
        }
    }

    /// <summary>Returns whether a pedestrian has reached the point where this pedestrian wants to look in. Most pedestrians have none.</summary>
    static bool IsAtStop(Pedestrian pedestrian)
    {
        const float tolerance = 0.05f;
        return pedestrian.MetresToStop is { } stop && MathF.Abs(pedestrian.WalkedMetres - stop) < tolerance;
    }

    /// <summary>Returns whether a pedestrian has waited long enough, and the one who started before is far enough away.</summary>
    bool CanStartWalk(Pedestrian pedestrian) =>
        World.Time.ScaledSeconds >= pedestrian.WalkStartTime && !IsAnybodyBehind(pedestrian.WalkedMetres + MinDistance, MinDistance, pedestrian);

    /// <summary>Returns whether a pedestrian can stop at the window: no buyer is in the shop, and no other pedestrian follows closely.</summary>
    bool CanLookIn(Pedestrian pedestrian) => !door.HasBuyerInside && !IsAnybodyBehind(pedestrian.WalkedMetres, MinDistanceForStop, pedestrian);

    /// <summary>Returns whether another pedestrian on the same path will soon reach a point of it.</summary>
    /// <param name="pointOnPath">The distance of the point from the start of the path.</param>
    /// <param name="maxMetresToPoint">Pedestrians who are farther away from the point don't count.</param>
    bool IsAnybodyBehind(float pointOnPath, float maxMetresToPoint, Pedestrian pedestrian)
    {
        foreach (var other in pedestrians)
        {
            var isOnSamePath = other != pedestrian && !other.IsWaiting && other.WalksToRight == pedestrian.WalksToRight;
            var metresToPoint = pointOnPath - other.WalkedMetres;
            if (isOnSamePath && metresToPoint > 0 && metresToPoint < maxMetresToPoint)
                return true;
        }

        return false;
    }

    /// <summary>Lets a pedestrian stand still and look into the pawnshop.</summary>
    void Stand(Pedestrian pedestrian)
    {
        pedestrian.RemainingStopSeconds -= World.Time.DeltaSeconds;
        PlaceBody(pedestrian, height: 0);
        pedestrian.Body.Object.LocalEulerAngles = default;
    }

    void Walk(Pedestrian pedestrian)
    {
        pedestrian.WalkedMetres += WalkSpeed * World.Time.DeltaSeconds;
        PlaceBody(pedestrian, height: pedestrian.Body.MoveLegs(pedestrian.WalkedMetres));

        // looks in the direction of the walk
        pedestrian.Body.Object.LocalEulerAngles = new(0, pedestrian.WalksToRight ? 90 : -90, 0);
    }

    static void PlaceBody(Pedestrian pedestrian, float height)
    {
        pedestrian.Body.Object.LocalPosition = pedestrian.WalksToRight
            ? new(PathLeftEnd + pedestrian.WalkedMetres, height, NearPathZ)
            : new(PathRightEnd - pedestrian.WalkedMetres, height, FarPathZ);
    }

    sealed class Pedestrian
    {
        public required ModelView Body;
        public required bool WalksToRight;

        /// <summary>The distance from the start of the path, which is its left end for those who walk to the right.</summary>
        public float WalkedMetres;

        /// <summary>True while the pedestrian is behind the wall at the start of the path.</summary>
        public bool IsWaiting;
        public double WalkStartTime;

        /// <summary>Where on the path the pedestrian stops to look in; null for a pedestrian who doesn't stop.</summary>
        public float? MetresToStop;
        public float RemainingStopSeconds;
        public bool IsLookingIn;
    }
}
