/// <summary>Drives something along a soft way through marks, again and again.</summary>
public class WaypointMovement : Component
{
    public SceneObject vehicle = null!;

    /// <summary>Its children are the marks, in their order.</summary>
    public SceneObject? parentObject;

    /// <summary>The way leads back to its beginning.</summary>
    public bool loopTheFirstWaypoint;

    public List<SceneObject> waypoints = [];

    /// <summary>Seconds of one pass.</summary>
    public float moveDuration = 1;

    /// <summary>Seconds of rest after each pass.</summary>
    public float waitTime = 0.5f;

    public PathType pathType = PathType.CatmullRom;

    public bool lookAhead = true;

    /// <summary>How far ahead it looks, as a share of the way.</summary>
    public float lookAheadAmount = 0.01f;

    Sequence? movementSequence;

    protected override void OnEnabled()
    {
        waypoints.Clear();
        if (parentObject is null)
            Log.Error("No parent Waypoint!");
        else
            waypoints.AddRange(parentObject.Children);
        if (waypoints.Count == 0)
        {
            Log.Error("No Waypoint!");
            return;
        }
        if (loopTheFirstWaypoint)
            waypoints.Add(waypoints[0]);
        vehicle.Position = waypoints[0].Position;
        var path = new Path3([.. waypoints.ConvertAll(static mark => mark.Position)], pathType);
        movementSequence = new Sequence(this) { Loops = -1 }
            .Then(new PathTween(vehicle, path) { Seconds = moveDuration, Ease = Ease.Linear, LookAhead = lookAhead ? lookAheadAmount : 0 })
            .ThenWait(waitTime);
    }

    protected override void OnDisabled() => movementSequence?.Kill();
}
