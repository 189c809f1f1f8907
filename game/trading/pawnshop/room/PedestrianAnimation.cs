namespace Vantor;

/// <summary>Shows people who walk past the pawnshop's window. Some of them stop and look in while no buyer is there.</summary>
public sealed class PedestrianAnimation : Component
{
    /// <summary>X positions in metres: of the right end of the path, which the wall beside the window hides, and of the middle of the window.</summary>
    const float PathRightEnd = 7.5f, WindowMiddle = -0.7f;
    const float HalfWindowWidth = 2;

    /// <summary>Each pedestrian has a lane, so that they don't meet. The lanes are so near that the upper edge of the window hides nobody's head from a camera
    /// that looks down.</summary>
    const float FirstLaneZ = -5.25f, LaneWidth = 0.65f;

    static readonly string[] modelNames = ["player_character1", "player_character4", "player_character7"];

    public PawnshopDoor door = null!;

    readonly List<Pedestrian> pedestrians = [];

    protected override void OnCreated()
    {
        for (var index = 0; index < modelNames.Length; index++)
        {
            var laneZ = FirstLaneZ - index * LaneWidth;
            var pedestrian = new Pedestrian
            {
                Body = BuildBody(modelNames[index]),
                LaneZ = laneZ,
                PositionX = index % 2 == 0 ? GetPathLeftEnd(laneZ) : PathRightEnd,
            };
            StartWalk(pedestrian);

            // the first walks begin at once and at different points of the path, so that the street isn't empty when the room opens
            const int metresBetweenPedestrians = 4;
            pedestrian.PositionX = GetPathLeftEnd(laneZ) + index * metresBetweenPedestrians;
            pedestrian.WalkStartTime = 0;
            pedestrians.Add(pedestrian);
        }
    }

    /// <summary>Returns the left end of a lane. The wall between the window and the door hides it, so that pedestrians don't walk past the open door.</summary>
    static float GetPathLeftEnd(float laneZ)
    {
        const float wallMiddleX = -4.05f, wallZ = -4.5f, cameraZ = 6.6f;
        return wallMiddleX * (cameraZ - laneZ) / (cameraZ - wallZ);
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
        pedestrian.PositionX = isAtRightEnd ? PathRightEnd : GetPathLeftEnd(pedestrian.LaneZ);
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
        foreach (var pedestrian in pedestrians)
        {
            if (World.Time.ScaledSeconds < pedestrian.WalkStartTime)
                continue;

            var isAtStop = MathF.Abs(pedestrian.PositionX - pedestrian.StopPositionX) < 0.05f;
            pedestrian.IsLookingIn = isAtStop && pedestrian.RemainingStopSeconds > 0 && (pedestrian.IsLookingIn || CanLookIn());
            if (pedestrian.IsLookingIn)
                Stand(pedestrian);
            else
                Walk(pedestrian);

            var hasWalkEnded = pedestrian.PositionX > PathRightEnd || pedestrian.PositionX < GetPathLeftEnd(pedestrian.LaneZ);
            if (hasWalkEnded)
                StartWalk(pedestrian);
        }
    }

    /// <summary>Returns whether a pedestrian can stop at the window without standing right behind a buyer or another pedestrian.</summary>
    bool CanLookIn() => !door.HasBuyerInside && !pedestrians.Exists(static pedestrian => pedestrian.IsLookingIn);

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
        public bool IsLookingIn;
    }
}
