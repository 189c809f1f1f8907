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

    float groundHeight, walkedDistance;

    protected override void OnCreated() => groundHeight = Object.LocalPosition.Y;

    protected override void OnStep()
    {
        if (IsVehicle && TrafficController.MustCarStop(Object))
            return;

        var sideLengths = (HalfPathSize - new Vector2(CornerRadius)) * 2;
        var cornerLength = MathF.PI / 2 * CornerRadius;
        var pathLength = (sideLengths.X + sideLengths.Y + cornerLength * 2) * 2;
        CoveredPathFraction = (CoveredPathFraction + MetresPerSecond * World.Time.DeltaSeconds / pathLength) % 1;
        MovedModel.WalkedDistance = walkedDistance = (walkedDistance + MetresPerSecond * World.Time.DeltaSeconds / Object.LocalScale.X) % 1400;
        var distance = CoveredPathFraction * pathLength;
        for (var side = 0; side < 4; side++)
        {
            var sideLength = side % 2 == 0 ? sideLengths.X : sideLengths.Y;
            if (distance < sideLength + cornerLength)
            {
                PlaceOnSide(side, distance, sideLength);
                return;
            }

            distance -= sideLength + cornerLength;
        }
    }

    /// <summary>Places the object on one of the four sides of the path. Each side consists of a straight line and the rounded corner at its end.</summary>
    void PlaceOnSide(int side, float distance, float sideLength)
    {
        var across = side % 2 == 0 ? HalfPathSize.Y : HalfPathSize.X;
        var along = distance - sideLength / 2;
        var outwards = across;
        var heading = 0f;
        if (distance > sideLength)
        {
            var angle = (distance - sideLength) / CornerRadius;
            (along, outwards, heading) = (sideLength / 2 + MathF.Sin(angle) * CornerRadius, across - CornerRadius + MathF.Cos(angle) * CornerRadius, angle);
        }

        // the position was calculated for the first side: turn it around the centre by 90 degrees for each further side
        var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
        var local = new Vector2(-along, outwards);
        var position = new Vector2(local.X * cos - local.Y * sin, local.X * sin + local.Y * cos) + PathCentre;
        Object.LocalPosition = new Vector3(position.X,
            IsVehicle ? groundHeight : groundHeight + MathF.Abs(MathF.Cos(walkedDistance * StepsPerMetre * MathF.PI)) * StepHeight, position.Y);
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2 - side * MathF.PI / 2 - heading);
    }
}
