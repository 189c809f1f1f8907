namespace Vantor;

/// <summary>Moves an object clockwise around one or several of the city's blocks: a vehicle on the road, or a person on the pavement.</summary>
sealed class CityBlockPathMover : Component
{
    /// <summary>The centre of the path, which is also the centre of the blocks that it surrounds.</summary>
    public Vector2 PathCentre;

    /// <summary>Half the width and half the depth of the area that the path surrounds, in metres.</summary>
    public Vector2 HalfPathSize;

    /// <summary>How far the object has moved along the path, from 0 to 1 for a whole round.</summary>
    public float CoveredPathFraction;

    /// <summary>The speed in metres per second.</summary>
    public float MetresPerSecond;

    /// <summary>The radius of the path's rounded corners in metres.</summary>
    public float CornerRadius = 4.2f;

    /// <summary>The object's model. Its legs or pedals move with the distance that it has covered.</summary>
    public ModelView MovedModel = null!;

    /// <summary>Whether the object is a vehicle. A vehicle stops for others that have right of way. A person moves up and down with each step.</summary>
    public bool IsVehicle;

    /// <summary>How much a person's body rises with each step, in metres.</summary>
    const float StepHeight = 0.05f;

    const float StepsPerMetre = 1.43f;

    const float MetresBetweenAxles = 3.4f, PersonLength = 0.4f;

    /// <summary>The distance from a corner at which a vehicle begins to brake.</summary>
    const float BrakingMetres = 6;

    /// <summary>The distance in metres after which <see cref="walkedDistance"/> starts again at 0, because a large float is imprecise.</summary>
    const float MaxWalkedDistance = 1400;

    float groundHeight, walkedDistance;

    /// <summary>The current speed, as a fraction of <see cref="MetresPerSecond"/>.</summary>
    float speedFraction = 1;

    /// <summary>How fast a vehicle may drive at this place, as a fraction of <see cref="MetresPerSecond"/>. It brakes before a corner.</summary>
    float speedLimit = 1;

    protected override void OnCreated() => groundHeight = Object.LocalPosition.Y;

    protected override void OnStep()
    {
        if (IsVehicle)
            speedFraction = TrafficController.GetNextSpeedFraction(Object, speedFraction);
        if (speedFraction <= 0)
            return;

        // both ends of the object stay on the path, so that a long vehicle turns gradually
        var distance = Advance();
        var halfLength = (IsVehicle ? MetresBetweenAxles : PersonLength) / 2;
        var back = GetPosition(distance - halfLength);
        var front = GetPosition(distance + halfLength);
        var centre = (back + front) / 2;
        Object.LocalPosition = new(centre.X, groundHeight + GetStepHeight(), centre.Y);
        Object.LocalRotation = Maths.DirectionToRotation(new(front.X - back.X, 0, front.Y - back.Y));

        // a vehicle brakes if the path turns ahead of it
        if (IsVehicle)
        {
            var pointAhead = GetPosition(distance + halfLength + BrakingMetres);
            speedLimit = GetSpeedLimit(direction: front - back, wayAhead: pointAhead - front);
        }
    }

    /// <summary>Returns a lower speed the more the way ahead differs from the vehicle's direction.</summary>
    static float GetSpeedLimit(Vector2 direction, Vector2 wayAhead)
    {
        // in the middle of a corner, the cosine of the angle between both directions is about this much below 1
        const float cosineDifferenceInCorner = 0.2f, cornerSpeed = 0.5f;
        var cosine = Vector2.Dot(Vector2.Normalize(direction), Vector2.Normalize(wayAhead));
        return float.Lerp(1, cornerSpeed, Math.Clamp((1 - cosine) / cosineDifferenceInCorner, 0, 1));
    }

    /// <summary>The lengths of the straight lines on the north and south side (X), and on the east and west side (Y).</summary>
    Vector2 LineLengths => (HalfPathSize - new Vector2(CornerRadius)) * 2;

    float CornerLength => MathF.PI / 2 * CornerRadius;

    float PathLength => (LineLengths.X + LineLengths.Y + CornerLength * 2) * 2;

    /// <summary>Moves the object's position along the path, and also its legs or pedals. Returns the distance from the start of the path.</summary>
    float Advance()
    {
        var pathLength = PathLength;
        var metres = MetresPerSecond * speedFraction * speedLimit * World.Time.DeltaSeconds;
        CoveredPathFraction = (CoveredPathFraction + metres / pathLength) % 1;

        // the legs of a larger model take larger steps
        walkedDistance = (walkedDistance + metres / Object.LocalScale.X) % MaxWalkedDistance;
        MovedModel.WalkedMetres = walkedDistance;
        return CoveredPathFraction * pathLength;
    }

    /// <summary>Returns the point of the path at a distance from its start. The distance can be negative, or longer than the path.</summary>
    Vector2 GetPosition(float distance)
    {
        // the path leads along the south, west, north and east side. Its second half is the same as the first one, but turned by half a circle
        var halfPathLength = PathLength / 2;
        var passedHalves = (int)MathF.Floor(distance / halfPathLength);
        distance -= passedHalves * halfPathLength;

        // each side consists of a straight line and the rounded corner at its end
        var southLength = LineLengths.X + CornerLength;
        var isOnWestOrEastSide = distance >= southLength;
        if (isOnWestOrEastSide)
            distance -= southLength;

        // first calculate the position as if the object were on the south side
        var (lineLength, sideDistanceFromCentre) = isOnWestOrEastSide ? (LineLengths.Y, HalfPathSize.X) : (LineLengths.X, HalfPathSize.Y);
        var positionOnSouthSide = GetPositionOnSouthSide(distance, lineLength, sideDistanceFromCentre);

        // then turn it to the real side, by a quarter of a circle for each side that the object has passed
        var passedSides = passedHalves * 2;
        if (isOnWestOrEastSide)
            passedSides++;
        return PathCentre + TurnClockwise(positionOnSouthSide, passedSides * MathF.PI / 2);
    }

    /// <summary>Turns a position around the centre of the path, by an angle in radians.</summary>
    static Vector2 TurnClockwise(Vector2 position, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(position.X * cos - position.Y * sin, position.X * sin + position.Y * cos);
    }

    /// <summary>
    /// Returns a position on the south side of the path or in the corner at its end, relative to the path's centre. X grows to the east, and Y to the south.
    /// </summary>
    Vector2 GetPositionOnSouthSide(float distance, float lineLength, float sideDistanceFromCentre)
    {
        // on a map with the north at the top, the object moves to the left, and then around the corner:
        //
        //    |  o centre of the circle
        //     \_______________________
        var eastEnd = lineLength / 2;
        var westEnd = -lineLength / 2;
        var isOnLine = distance <= lineLength;
        if (isOnLine)
            return new(eastEnd - distance, sideDistanceFromCentre);

        // the corner is a quarter of a circle. The angle says how far the object has moved around it, in radians
        var circleCentre = new Vector2(westEnd, sideDistanceFromCentre - CornerRadius);
        var cornerAngle = (distance - lineLength) / CornerRadius;
        var metresToWest = MathF.Sin(cornerAngle) * CornerRadius;
        var metresToSouth = MathF.Cos(cornerAngle) * CornerRadius;
        return circleCentre + new Vector2(-metresToWest, metresToSouth);
    }

    /// <summary>Returns how much the person's body has risen in the current step. For vehicles, this is 0.</summary>
    float GetStepHeight() => IsVehicle ? 0 : MathF.Abs(MathF.Cos(walkedDistance * StepsPerMetre * MathF.PI)) * StepHeight;
}
