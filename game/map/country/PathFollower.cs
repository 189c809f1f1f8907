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

    /// <summary>Plays while the object is visible. Null for objects without smoke.</summary>
    public ParticleEffect? Smoke;

    Vector3 normalScale;

    /// <summary>True from when the map opens until the object faces its direction.</summary>
    bool hasJustAppeared;

    protected override void OnCreated() => normalScale = Object.LocalScale;

    protected override void OnEnabled() => hasJustAppeared = true;

    protected override void OnStep()
    {
        var roundLength = GetRoundLength();
        var travelledInRound = (float)((StartDistanceOnPath + MetresPerSecond * World.Time.ScaledSeconds) % roundLength);

        // an object that turns back at the end approaches the start again in the second half of each round
        var isReturning = ReversesAtEnd && travelledInRound > FollowedPath.Length;
        var distanceFromStart = isReturning ? roundLength - travelledInRound : travelledInRound;
        MoveTo(distanceFromStart, isReturning);
        SetVisible(IsClosedPath || IsOnOpenPath(distanceFromStart));
    }

    /// <summary>Shows or hides the object. A hidden object only loses its size, because an inactive one would no longer follow the path.</summary>
    void SetVisible(bool isVisible)
    {
        Object.LocalScale = isVisible ? normalScale : Vector3.Zero;
        if (Smoke is not null && Smoke.IsPlaying != isVisible)
            SetSmoking(Smoke, isVisible);
    }

    static void SetSmoking(ParticleEffect smoke, bool isSmoking)
    {
        if (isSmoking)
            smoke.Play();
        else
            smoke.Stop();
    }

    /// <summary>Returns whether an object is between the beginning of an open path and its last metre, where no point ahead is left to face.</summary>
    bool IsOnOpenPath(float distanceFromStart) =>
        distanceFromStart >= 0 && distanceFromStart < FollowedPath.Length - LookAheadDistance;

    /// <summary>Moves the object to a point on the path, and turns it in the direction in which it travels.</summary>
    void MoveTo(float distanceFromStart, bool isReturning)
    {
        var position = GetPoint(distanceFromStart);
        var facedPoint = GetPointAhead(distanceFromStart, isReturning);
        if (facedPoint != position)
            TurnTo(Maths.DirectionToRotation(facedPoint - position));
        Object.LocalPosition = position;
    }

    /// <summary>Turns the object. One that turns back at the end of its path needs about two seconds for that.</summary>
    void TurnTo(Quaternion rotation)
    {
        // when the map opens, no object turns slowly, because they have all travelled on while the map was closed
        var turnsAtOnce = !ReversesAtEnd || hasJustAppeared;
        hasJustAppeared = false;
        if (turnsAtOnce)
        {
            Object.LocalRotation = rotation;
            return;
        }

        // in each frame, the object turns by a part of the angle that is left, so it turns slower and slower
        const float turnSpeed = 1.8f;
        Object.LocalRotation = Quaternion.Slerp(Object.LocalRotation, rotation, turnSpeed * World.Time.DeltaSeconds);
    }

    /// <summary>Returns a point that the object reaches a little later.</summary>
    Vector3 GetPointAhead(float distanceFromStart, bool isReturning)
    {
        if (isReturning)
            return GetPoint(distanceFromStart - LookAheadDistance);

        // on a closed path, the beginning follows the end
        return GetPoint((distanceFromStart + LookAheadDistance) % FollowedPath.Length);
    }

    /// <summary>Returns the point at a distance from the start of the path, in metres. Points beyond one of the ends are replaced by this end.</summary>
    Vector3 GetPoint(float distanceFromStart) => FollowedPath.GetPoint(distanceFromStart / FollowedPath.Length);

    /// <summary>Returns the distance that the object travels until its movement repeats, in metres.</summary>
    float GetRoundLength()
    {
        if (IsClosedPath)
            return FollowedPath.Length;

        return ReversesAtEnd ? FollowedPath.Length * 2 : FollowedPath.Length + HiddenDistance;
    }
}
