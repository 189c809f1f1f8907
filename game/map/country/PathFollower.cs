namespace Vantor;

/// <summary>Moves an object along a path. At the end it turns back, goes on around a closed path, or starts again after a pause.</summary>
sealed class PathFollower : Component
{
    /// <summary>Metres that the object travels unseen before it starts again, and metres between the two points that give its direction.</summary>
    const float HiddenDistance = 30, LookAheadDistance = 1;

    public Path3 Path = null!;
    public float Speed, StartDistance;
    public bool ReversesAtEnd, IsClosedPath;

    Vector3 normalScale;

    protected override void OnCreated() => normalScale = Object.LocalScale;

    protected override void OnStep()
    {
        var length = Path.Length;
        var round = IsClosedPath ? length : ReversesAtEnd ? length * 2 : length + HiddenDistance;
        var at = (StartDistance + Speed * (float)World.Time.Now) % round;
        var isBack = ReversesAtEnd && at > length;
        var here = isBack ? round - at : at;
        var place = Path.GetPoint(here / length);
        var next = Path.GetPoint((here + (isBack ? -LookAheadDistance : LookAheadDistance)) % length / length);
        // the object is hidden between the end of the path and its start
        Object.LocalScale = !IsClosedPath && (here < 0 || here >= length - LookAheadDistance) ? Vector3.Zero : normalScale;
        Object.LocalPosition = place;
        if (next != place)
            Object.LocalRotation = Maths.LookAlong(next - place);
    }
}
