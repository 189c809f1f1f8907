namespace Vantor;

/// <summary>Moves the camera, which shows the whole flea market or a single stall.</summary>
public sealed class FleaMarketCamera : Component
{
    /// <summary>The time after which the camera has nearly reached a stall.</summary>
    public const float SecondsUntilNearStall = 0.85f;

    const float MoveSpeed = 5.5f;

    /// <summary>How long the camera needs to reach its full speed.</summary>
    const float AccelerationSeconds = 0.4f;

    /// <summary>The time after which hardly any movement can be seen.</summary>
    const float MoveSeconds = 1.1f;

    /// <summary>How far the camera rises on its way over the roofs of other rows: for each metre until it has passed them, and at most.</summary>
    const float RisePerMetre = 3, MaxRise = 4;

    /// <summary>Half the length of the roofs along the camera's way.</summary>
    const float HalfRoofLength = 1.3f;

    /// <summary>The view of the whole flea market. In a window that is taller than wide, it looks down from a little higher, so that
    /// the stalls fill more of it, but not so high that the awnings of the foremost stalls hide the sellers.</summary>
    static readonly CameraView marketView = new(new(0, 6.4f, 15), new(0, 2.3f, -9), Lens: new(23.5f, 17.6f, 24.3f)),
        tallMarketView = new(new(0, 6.2f, 19.8f), new(0, 4, 0), Lens: new(23.5f, 9.2f, 16.3f));

    /// <summary>The view of a single stall, also for a window that is taller than wide. The two points are relative to the stall.</summary>
    static readonly CameraView stallView = new(new(0.32f, 2.02f, 4.35f), new(0.32f, 1.28f, -0.4f), Lens: new(36, 5.4f, 4.7f)),
        tallStallView = new(new(-0.05f, 2.02f, 4.35f), new(-0.05f, 1.42f, -0.4f), Lens: new(36, 3.7f, 4.8f));

    CameraView currentView = marketView;

    /// <summary>The stall that the camera shows; null for the whole flea market.</summary>
    FleaMarketStall? stall;
    MinVisibleWidthCamera camera = null!;
    bool isPlaced;
    double moveStartTime;

    /// <summary>True if the camera is moving to another row, over the roofs between them.</summary>
    bool isMovingOverRoofs;

    /// <summary>True if the camera is moving to a row that is farther away from the player.</summary>
    bool isMovingBack;

    /// <summary>The position of the last row of roofs on the camera's way.</summary>
    float lastRoofsZ;
    FleaMarketRoom room = null!;

    /// <summary>True until the camera has nearly arrived.</summary>
    public bool IsMoving => World.Time.ScaledSeconds < moveStartTime + MoveSeconds;

    public static FleaMarketCamera Build(SceneObject parent, FleaMarketRoom room)
    {
        var camera = MinVisibleWidthCamera.Build(parent, marketView.Position, marketView.Target, marketView.MinWidth, marketView.FieldOfViewDegrees);
        return camera.Object.Add<FleaMarketCamera>(controller =>
        {
            controller.camera = camera;
            controller.room = room;
        });
    }

    public void LookAtStall(FleaMarketStall newStall) => MoveTo(newStall);

    public void LookAtMarket() => MoveTo(newStall: null);

    /// <summary>Lets the camera move to a stall, or to the view of the whole market. The first call places the camera there immediately.</summary>
    void MoveTo(FleaMarketStall? newStall)
    {
        // the camera that shows the whole market is in front of the first row
        var firstRowZ = room.stalls[0].RowZ;
        var oldRowZ = stall?.RowZ ?? firstRowZ;
        var newRowZ = newStall?.RowZ ?? firstRowZ;
        isMovingOverRoofs = newRowZ != oldRowZ;
        isMovingBack = newRowZ < oldRowZ;

        // the camera stops in front of the new row. On the way to a nearer row, it passes this row's own roofs last. On the way to a farther row, the last
        // roofs are those of the row in front of it
        lastRoofsZ = isMovingBack ? newRowZ + FleaMarketRoom.RowDistance : newRowZ;

        stall = newStall;
        moveStartTime = World.Time.ScaledSeconds;
        if (isPlaced)
            return;

        isPlaced = true;
        currentView = GetDestination();
        ApplyToCamera();
    }

    /// <summary>Returns the view to which the camera moves: that of the selected stall or of the whole market.</summary>
    CameraView GetDestination()
    {
        var isWindowTall = World.Ui.IsScreenTall;
        if (stall is null)
            return isWindowTall ? tallMarketView : marketView;

        // the two points are relative to the stall
        var view = isWindowTall ? tallStallView : stallView;
        var stallToWorld = stall.Object.LocalToWorld;
        return view with
        {
            Position = Vector3.Transform(view.Position, stallToWorld),
            Target = Vector3.Transform(view.Target, stallToWorld),
        };
    }

    protected override void OnStep()
    {
        var destination = GetDestination();
        if (!HasArrivedAt(destination))
            MoveTowards(destination);
    }

    bool HasArrivedAt(CameraView destination)
    {
        var squaredDistanceLeft = Vector3.DistanceSquared(currentView.Position, destination.Position)
            + Vector3.DistanceSquared(currentView.Target, destination.Target);
        return squaredDistanceLeft < 1e-6f;
    }

    /// <summary>Moves the camera by a fraction of the way that is left, so that it slows down towards the end. It also starts slowly.</summary>
    void MoveTowards(CameraView destination)
    {
        // on the way to another row, the camera flies over the roofs between them
        var raisedPosition = destination.Position;
        if (isMovingOverRoofs)
            raisedPosition.Y += Math.Clamp(RisePerMetre * GetMetresUntilRoofsArePassed(), 0, MaxRise);

        var secondsSinceStart = (float)(World.Time.ScaledSeconds - moveStartTime);
        var speed = MoveSpeed * MathF.Min(1, secondsSinceStart / AccelerationSeconds);
        var fraction = 1 - MathF.Exp(-speed * World.Time.DeltaSeconds);
        currentView = new(
            Vector3.Lerp(currentView.Position, raisedPosition, fraction),
            Vector3.Lerp(currentView.Target, destination.Target, fraction),
            Vector3.Lerp(currentView.Lens, destination.Lens, fraction));
        ApplyToCamera();
    }

    /// <summary>Returns how far the camera still has to move until it has passed the last row of roofs on its way; negative afterwards.</summary>
    float GetMetresUntilRoofsArePassed()
    {
        var (rearEdgeOfRoofs, frontEdgeOfRoofs) = (lastRoofsZ - HalfRoofLength, lastRoofsZ + HalfRoofLength);
        var z = currentView.Position.Z;
        return isMovingBack ? z - rearEdgeOfRoofs : frontEdgeOfRoofs - z;
    }

    void ApplyToCamera()
    {
        camera.VerticalFieldOfViewDegrees = currentView.FieldOfViewDegrees;
        camera.minWidthAtTarget = currentView.MinWidth;
        camera.distanceToTarget = currentView.MinWidthDistance;
        Object.Position = currentView.Position;
        Object.LocalRotation = Maths.DirectionToRotation(currentView.Target - currentView.Position);
    }

    /// <param name="Target">The point at which the camera looks.</param>
    /// <param name="Lens">The three values below, in one vector, so that the camera can change them together.</param>
    readonly record struct CameraView(Vector3 Position, Vector3 Target, Vector3 Lens)
    {
        public float FieldOfViewDegrees => Lens.X;

        /// <summary>The width in metres that must fit on the screen.</summary>
        public float MinWidth => Lens.Y;

        /// <summary>The distance from the camera at which <see cref="MinWidth"/> is measured.</summary>
        public float MinWidthDistance => Lens.Z;
    }
}
