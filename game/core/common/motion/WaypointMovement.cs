/// <summary>Moves an object along a smooth path through waypoints, in an endless loop.</summary>
public class WaypointMovement : Component
{
    public SceneObject vehicle = null!;

    /// <summary>The children of this object are the waypoints, in their order.</summary>
    public SceneObject? parentObject;

    /// <summary>True if the path returns to the first waypoint.</summary>
    public bool loopTheFirstWaypoint;

    public List<SceneObject> waypoints = [];

    /// <summary>Seconds for the whole path.</summary>
    public float moveDuration = 1;

    /// <summary>Pause in seconds before the object moves along the path again.</summary>
    public float waitTime = 0.5f;

    public PathType pathType = PathType.CatmullRom;

    public bool lookAhead = true;

    /// <summary>The object faces a point that lies ahead on its path. This is the distance to that point, as a fraction of the path's length.</summary>
    public float lookAheadAmount = 0.01f;

    TweenSequence? movementSequence;

    protected override void OnEnabled()
    {
        CollectWaypoints();
        if (waypoints.Count == 0)
        {
            Log.Error("No Waypoint!");
            return;
        }

        vehicle.Position = waypoints[0].Position;
        movementSequence = new TweenSequence(this) { LoopCount = -1 }
            .Then(MoveAlongWaypoints())
            .ThenWait(waitTime);
    }

    void CollectWaypoints()
    {
        waypoints.Clear();
        if (parentObject is null)
        {
            Log.Error("No parent Waypoint!");
            return;
        }

        waypoints.AddRange(parentObject.Children);
        if (loopTheFirstWaypoint && waypoints.Count > 0)
            waypoints.Add(waypoints[0]);
    }

    PathTween MoveAlongWaypoints()
    {
        var path = new Path3D([.. waypoints.ConvertAll(static waypoint => waypoint.Position)], pathType);
        return new PathTween(vehicle, path)
        {
            Seconds = moveDuration,
            Ease = Ease.Linear,
            LookAheadPathFraction = lookAhead ? lookAheadAmount : 0,
        };
    }

    protected override void OnDisabled() => movementSequence?.Kill();
}
