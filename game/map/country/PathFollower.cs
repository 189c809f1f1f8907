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
        var roundLength = GetRoundLength();
        var travelled = (float)((StartDistanceOnPath + MetresPerSecond * World.Time.ScaledSeconds) % roundLength);
        var isReturning = ReversesAtEnd && travelled > length;
        var distance = isReturning ? roundLength - travelled : travelled;
        var position = FollowedPath.GetPoint(distance / length);

        // the object faces the direction in which it moves
        var lookAheadDistance = isReturning ? -LookAheadDistance : LookAheadDistance;
        var nextPosition = FollowedPath.GetPoint((distance + lookAheadDistance) % length / length);
        if (nextPosition != position)
            Object.LocalRotation = Maths.DirectionToRotation(nextPosition - position);
        Object.LocalPosition = position;

        // an open path has a beginning and an end. The object is hidden before its first start, and at the end until it turns back or starts again
        var isHidden = !IsClosedPath && (distance < 0 || distance >= length - LookAheadDistance);
        Object.LocalScale = isHidden ? Vector3.Zero : normalScale;
    }

    /// <summary>Returns the distance that the object travels until its movement repeats, in metres.</summary>
    float GetRoundLength()
    {
        if (IsClosedPath)
            return FollowedPath.Length;

        return ReversesAtEnd ? FollowedPath.Length * 2 : FollowedPath.Length + HiddenDistance;
    }
}
