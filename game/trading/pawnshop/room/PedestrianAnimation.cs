namespace Vantor;

/// <summary>Shows people who walk past the pawnshop's window. Some of them stop and look in while no buyer is there.</summary>
public sealed class PedestrianAnimation : Component
{
    /// <summary>X positions in metres: of the ends of the path, and of the middle of the window. At both ends, a wall hides the pedestrians. The left one is
    /// between the window and the door, so that they don't walk past the open door.</summary>
    const float PathLeftEnd = -5.4f, PathRightEnd = 7.5f, WindowMiddle = -0.7f;
    const float HalfWindowWidth = 2;

    /// <summary>Each pedestrian has a lane, so that they don't meet. The first lane leaves room for the buyers in front of the door.</summary>
    const float FirstLaneZ = -6.8f, LaneWidth = 0.75f;

    static readonly string[] modelNames = ["player_character1", "player_character4", "player_character7"];

    public PawnshopDoor door = null!;

    readonly List<Pedestrian> pedestrians = [];

    protected override void OnCreated()
    {
        for (var index = 0; index < modelNames.Length; index++)
        {
            var pedestrian = new Pedestrian
            {
                Body = BuildBody(modelNames[index]),
                LaneZ = FirstLaneZ - index * LaneWidth,
                PositionX = index % 2 == 0 ? PathLeftEnd : PathRightEnd,
            };
            StartWalk(pedestrian);

            // the first walks begin at once and at different points of the path, so that the street isn't empty when the room opens
            const int metresBetweenPedestrians = 4;
            pedestrian.PositionX = PathLeftEnd + index * metresBetweenPedestrians;
            pedestrian.WalkStartTime = 0;
            pedestrians.Add(pedestrian);
        }
    }

    ModelView BuildBody(string modelName) => new SceneObject("passer-by", Object).Add<ModelView>(view =>
    {
        view.ModelName = modelName;
        view.CastsShadow = false;
        view.MovesConstantly = true;
    });

    /// <summary>Lets a pedestrian walk to the other end of the path after some seconds, with a random speed.</summary>
    void StartWalk(Pedestrian pedestrian)
    {
        var random = World.Random;
        var isAtRightEnd = pedestrian.PositionX > WindowMiddle;
        pedestrian.PositionX = isAtRightEnd ? PathRightEnd : PathLeftEnd;
        pedestrian.Speed = (0.8f + 0.7f * random.NextSingle()) * (isAtRightEnd ? -1 : 1);
        pedestrian.WalkStartTime = World.Time.ScaledSeconds + 1 + 5 * random.NextSingle();

        // one of three pedestrians stops and looks in
        var stopsAtWindow = random.Next(3) == 0;
        pedestrian.StopPositionX = stopsAtWindow ? PickPositionAtWindow(random) : float.NaN;

        // isn't used if the pedestrian doesn't stop
        pedestrian.RemainingStopSeconds = 1.5f + 2 * random.NextSingle();
    }

    /// <summary>Returns a point at which a pedestrian has just finished a step.</summary>
    static float PickPositionAtWindow(Random random) =>
        WalkingPeople.RoundToSteps(WindowMiddle + HalfWindowWidth * (2 * random.NextSingle() - 1));

    protected override void OnStep()
    {
        // a pedestrian who stands still right behind a buyer would look like a part of the buyer
        var canLookIn = !door.HasBuyerInside;
        foreach (var pedestrian in pedestrians)
        {
            if (World.Time.ScaledSeconds < pedestrian.WalkStartTime)
                continue;

            var isAtStop = MathF.Abs(pedestrian.PositionX - pedestrian.StopPositionX) < 0.05f;
            var isLookingIn = canLookIn && isAtStop && pedestrian.RemainingStopSeconds > 0;
            if (isLookingIn)
                Stand(pedestrian);
            else
                Walk(pedestrian);

            var hasWalkEnded = pedestrian.PositionX is < PathLeftEnd or > PathRightEnd;
            if (hasWalkEnded)
                StartWalk(pedestrian);
        }
    }

    /// <summary>Lets a pedestrian stand still and look into the pawnshop.</summary>
    void Stand(Pedestrian pedestrian)
    {
        pedestrian.RemainingStopSeconds -= World.Time.DeltaSeconds;
        pedestrian.Body.Object.LocalPosition = new(pedestrian.PositionX, 0, pedestrian.LaneZ);
        pedestrian.Body.Object.LocalEulerAngles = default;
    }

    void Walk(Pedestrian pedestrian)
    {
        pedestrian.PositionX += pedestrian.Speed * World.Time.DeltaSeconds;
        var height = pedestrian.Body.MoveLegs(pedestrian.PositionX);
        pedestrian.Body.Object.LocalPosition = new(pedestrian.PositionX, height, pedestrian.LaneZ);

        // looks in the direction of the walk
        pedestrian.Body.Object.LocalEulerAngles = new(0, pedestrian.Speed > 0 ? 90 : -90, 0);
    }

    sealed class Pedestrian
    {
        public required ModelView Body;
        public required float LaneZ;
        public float PositionX, Speed;
        public double WalkStartTime;

        /// <summary>Where the pedestrian stops to look in; NaN for a pedestrian who doesn't stop.</summary>
        public float StopPositionX;
        public float RemainingStopSeconds;
    }
}
