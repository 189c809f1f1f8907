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

        // the path consists of four sides, each with a straight line and the rounded corner at its end
        var lineLengths = (HalfPathSize - new Vector2(CornerRadius)) * 2;
        var cornerLength = MathF.PI / 2 * CornerRadius;
        var pathLength = (lineLengths.X + lineLengths.Y + cornerLength * 2) * 2;
        Advance(pathLength);

        var distance = CoveredPathFraction * pathLength;
        for (var side = 0; side < 4; side++)
        {
            var lineLength = side % 2 == 0 ? lineLengths.X : lineLengths.Y;
            if (distance < lineLength + cornerLength)
            {
                PlaceOnSide(side, distance, lineLength);
                return;
            }

            distance -= lineLength + cornerLength;
        }
    }

    /// <summary>Moves the object's position along the path, and also its legs or pedals.</summary>
    void Advance(float pathLength)
    {
        var metres = MetresPerSecond * World.Time.DeltaSeconds;
        CoveredPathFraction = (CoveredPathFraction + metres / pathLength) % 1;

        // the legs of a larger model take larger steps; the distance starts again at 0 after 1400 metres, because a large float is imprecise
        walkedDistance = (walkedDistance + metres / Object.LocalScale.X) % 1400;
        MovedModel.WalkedDistance = walkedDistance;
    }

    /// <summary>Places the object on one of the four sides of the path, and turns it in the direction of its movement.</summary>
    /// <param name="distance">The distance from the beginning of the side, in metres.</param>
    /// <param name="lineLength">The length of the side without its corner.</param>
    void PlaceOnSide(int side, float distance, float lineLength)
    {
        // how far the object has passed the middle of the side, and how far it is from the centre of the path
        var lineDistanceFromCentre = side % 2 == 0 ? HalfPathSize.Y : HalfPathSize.X;
        var along = distance - lineLength / 2;
        var outwards = lineDistanceFromCentre;
        var cornerAngle = 0f;

        var isInCorner = distance > lineLength;
        if (isInCorner)
        {
            cornerAngle = (distance - lineLength) / CornerRadius;
            along = lineLength / 2 + MathF.Sin(cornerAngle) * CornerRadius;
            outwards = lineDistanceFromCentre - CornerRadius + MathF.Cos(cornerAngle) * CornerRadius;
        }

        // this is the position on the first side: turn it around the centre by 90 degrees for each further side
        var sideAngle = side * MathF.PI / 2;
        var (sin, cos) = MathF.SinCos(sideAngle);
        var x = -along * cos - outwards * sin + PathCentre.X;
        var z = -along * sin + outwards * cos + PathCentre.Y;
        Object.LocalPosition = new Vector3(x, groundHeight + GetStepHeight(), z);
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2 - sideAngle - cornerAngle);
    }

    /// <summary>Returns how much the person's body has risen in the current step. For vehicles, this is 0.</summary>
    float GetStepHeight() => IsVehicle ? 0 : MathF.Abs(MathF.Cos(walkedDistance * StepsPerMetre * MathF.PI)) * StepHeight;
}
