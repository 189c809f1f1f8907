namespace Vantor;

/// <summary>
/// Moves an object along a path. On a closed path, the object goes round again and again. On an open path, it turns back at the end, or starts again at the
/// beginning after a pause.
/// </summary>
sealed class PathFollower : Component
{
    /// <summary>Distance that the object travels invisibly between the end of the path and its next start, in metres.</summary>
    const float HiddenDistance = 30;

    /// <summary>The object faces the point on the path that lies this number of metres ahead.</summary>
    const float LookAheadDistance = 1;

    public Path3D FollowedPath = null!;
    public float MetresPerSecond, StartDistanceOnPath;
    public bool ReversesAtEnd, IsClosedPath;

    Vector3 normalScale;

    protected override void OnCreated() => normalScale = Object.LocalScale;

    protected override void OnStep()
    {
        var length = FollowedPath.Length;
        var roundLength = IsClosedPath ? length : ReversesAtEnd ? length * 2 : length + HiddenDistance;
        var travelled = (float)((StartDistanceOnPath + MetresPerSecond * World.Time.ScaledSeconds) % roundLength);
        var isReturning = ReversesAtEnd && travelled > length;
        var distance = isReturning ? roundLength - travelled : travelled;
        var position = FollowedPath.GetPoint(distance / length);
        var nextPosition = FollowedPath.GetPoint((distance + (isReturning ? -LookAheadDistance : LookAheadDistance)) % length / length);

        // hides the object at the end of an open path, until it turns back or starts again at the beginning
        Object.LocalScale = !IsClosedPath && (distance < 0 || distance >= length - LookAheadDistance) ? Vector3.Zero : normalScale;
        Object.LocalPosition = position;
        if (nextPosition != position)
            Object.LocalRotation = Maths.DirectionToRotation(nextPosition - position);
    }
}
