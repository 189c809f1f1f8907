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

    /// <summary>The distance in metres after which <see cref="walkedDistance"/> starts again at 0, because a large float is imprecise.</summary>
    const float MaxWalkedDistance = 1400;

    float groundHeight, walkedDistance;

    /// <summary>The current speed, as a fraction of <see cref="MetresPerSecond"/>.</summary>
    float speedFraction = 1;

    protected override void OnCreated() => groundHeight = Object.LocalPosition.Y;

    protected override void OnStep()
    {
        if (IsVehicle)
            speedFraction = TrafficController.GetNextSpeedFraction(Object, speedFraction);
        if (speedFraction <= 0)
            return;

        // the path consists of four sides, each with a straight line and the rounded corner at its end
        var lineLengths = (HalfPathSize - new Vector2(CornerRadius)) * 2;
        var cornerLength = MathF.PI / 2 * CornerRadius;
        var pathLength = (lineLengths.X + lineLengths.Y + cornerLength * 2) * 2;

        // find the side on which the object is now. What remains of the distance is counted from the beginning of this side
        var distance = Advance(pathLength);
        for (var side = 0; side < 4; side++)
        {
            var lineLength = side % 2 == 0 ? lineLengths.X : lineLengths.Y;
            var sideLength = lineLength + cornerLength;
            if (distance < sideLength)
            {
                PlaceOnSide(side, distance, lineLength);
                return;
            }

            distance -= sideLength;
        }
    }

    /// <summary>Moves the object's position along the path, and also its legs or pedals. Returns the distance from the start of the path.</summary>
    float Advance(float pathLength)
    {
        var metres = MetresPerSecond * speedFraction * World.Time.DeltaSeconds;
        CoveredPathFraction = (CoveredPathFraction + metres / pathLength) % 1;

        // the legs of a larger model take larger steps
        walkedDistance = (walkedDistance + metres / Object.LocalScale.X) % MaxWalkedDistance;
        MovedModel.WalkedMetres = walkedDistance;
        return CoveredPathFraction * pathLength;
    }

    /// <summary>Places the object on one of the four sides of the path, and turns it in the direction of its movement.</summary>
    /// <param name="distance">The distance from the beginning of the side, in metres.</param>
    /// <param name="lineLength">The length of the side without its corner.</param>
    void PlaceOnSide(int side, float distance, float lineLength)
    {
        // first calculate the position as if the object were on the south side
        var sideDistanceFromCentre = side % 2 == 0 ? HalfPathSize.Y : HalfPathSize.X;
        var (positionOnSouthSide, cornerAngle) = GetPositionOnSouthSide(distance, lineLength, sideDistanceFromCentre);

        // then turn it to the real side: side 0 is in the south, 1 in the west, 2 in the north and 3 in the east
        var sideAngle = side * MathF.PI / 2;
        var position = PathCentre + TurnClockwise(positionOnSouthSide, sideAngle);
        Object.LocalPosition = new Vector3(position.X, groundHeight + GetStepHeight(), position.Y);

        // on the south side, the object looks westwards. Each clockwise turn from there makes its angle smaller
        const float westwards = -MathF.PI / 2;
        var angle = westwards - sideAngle - cornerAngle;
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
    }

    /// <summary>Turns a position around the centre of the path, by an angle in radians.</summary>
    static Vector2 TurnClockwise(Vector2 position, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(position.X * cos - position.Y * sin, position.X * sin + position.Y * cos);
    }

    /// <summary>
    /// Returns the position of an object on the south side of the path, relative to the path's centre. X grows to the east, and Y to the south. The corner
    /// angle says how far the object has turned in the corner at the end of this side, in radians.
    /// </summary>
    (Vector2 Position, float CornerAngle) GetPositionOnSouthSide(float distance, float lineLength, float sideDistanceFromCentre)
    {
        // on a map with the north at the top, the object moves to the left, and then around the corner:
        //
        //    |  o centre of the circle
        //     \_______________________
        var eastEnd = lineLength / 2;
        var westEnd = -lineLength / 2;
        var isOnLine = distance <= lineLength;
        if (isOnLine)
            return (new(eastEnd - distance, sideDistanceFromCentre), CornerAngle: 0);

        var circleCentre = new Vector2(westEnd, sideDistanceFromCentre - CornerRadius);
        var cornerAngle = (distance - lineLength) / CornerRadius;
        var metresToWest = MathF.Sin(cornerAngle) * CornerRadius;
        var metresToSouth = MathF.Cos(cornerAngle) * CornerRadius;
        return (circleCentre + new Vector2(-metresToWest, metresToSouth), cornerAngle);
    }

    /// <summary>Returns how much the person's body has risen in the current step. For vehicles, this is 0.</summary>
    float GetStepHeight() => IsVehicle ? 0 : MathF.Abs(MathF.Cos(walkedDistance * StepsPerMetre * MathF.PI)) * StepHeight;
}
