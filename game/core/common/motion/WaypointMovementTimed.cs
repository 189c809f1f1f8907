/// <summary>Moves an object in straight lines between waypoints at a constant speed, with stops.</summary>
public class WaypointMovementTimed : Component
{
    public SceneObject vehicle = null!;

    /// <summary>If <see cref="waypointsData"/> is empty, the children of this object are the waypoints.</summary>
    public SceneObject? parentObject;

    /// <summary>True if the path returns to the first waypoint.</summary>
    public bool loopTheFirstWaypoint;

    public List<WaypointData> waypointsData = [];

    /// <summary>Metres per second.</summary>
    public float speed = 5;

    /// <summary>True if the object turns towards the next waypoint.</summary>
    public bool lookAhead = true;

    /// <summary>Duration of a turn in seconds.</summary>
    public float rotationDuration = 0.5f;

    TweenSequence? movementSequence;

    protected override void OnEnabled()
    {
        if (waypointsData.Count == 0)
            CollectWaypoints();
        if (waypointsData.Count == 0)
        {
            Log.Error("No waypoints available!");
            return;
        }

        vehicle.Position = GetPosition(0);
        if (lookAhead && waypointsData.Count > 1)
            FaceSecondWaypoint();

        movementSequence = new TweenSequence(this) { LoopCount = -1 };
        for (var index = 1; index < waypointsData.Count; index++)
            AddMovementTo(index, movementSequence);
    }

    void FaceSecondWaypoint()
    {
        var direction = GetPosition(1) - GetPosition(0);
        if (direction != Vector3.Zero)
            vehicle.Rotation = Maths.DirectionToRotation(direction);
    }

    /// <summary>Uses the children of <see cref="parentObject"/> as waypoints, without stops.</summary>
    void CollectWaypoints()
    {
        if (parentObject is null)
        {
            Log.Error("No parent Waypoint!");
            return;
        }

        foreach (var waypoint in parentObject.Children)
            waypointsData.Add(new(waypoint));
        if (loopTheFirstWaypoint && waypointsData.Count > 0)
            waypointsData.Add(waypointsData[0]);
    }

    Vector3 GetPosition(int index) => waypointsData[index].waypoint.Position;

    /// <summary>Adds the movement from the previous waypoint to this one, and the stop there.</summary>
    void AddMovementTo(int waypointIndex, TweenSequence sequence)
    {
        var from = GetPosition(waypointIndex - 1);
        var to = GetPosition(waypointIndex);
        if (lookAhead)
            sequence.ThenCall(() => TurnTowards(to));

        var seconds = Vector3.Distance(from, to) / speed;
        sequence.Then(new PathTween(vehicle, new Path3D([from, to])) { Seconds = seconds, Ease = Ease.Linear });

        var stopSeconds = waypointsData[waypointIndex].waitTime;
        if (stopSeconds > 0)
            sequence.ThenWait(stopSeconds);
    }

    void TurnTowards(Vector3 target)
    {
        var direction = target - vehicle.Position;
        var isAlreadyThere = direction.LengthSquared() <= 1e-10f;
        if (isAlreadyThere)
            return;

        // the tween changes the rotation relative to the parent
        var parentRotation = vehicle.Parent?.Rotation ?? Quaternion.Identity;
        var localRotation = Quaternion.Inverse(parentRotation) * Maths.DirectionToRotation(direction);
        vehicle.TweenRotation(localRotation, rotationDuration);
    }

    protected override void OnDisabled() => movementSequence?.Kill();

    /// <summary>A point on the path of a moving object, and the seconds for which the moving object stops there.</summary>
    public record WaypointData(SceneObject waypoint, float waitTime = 0);
}
