namespace Vantor;

/// <summary>Moves an object clockwise around one or more blocks: vehicles on the road, people on the pavement.</summary>
sealed class BlockPathMover : Component
{
    /// <summary>Centre of the blocks, and half the size of the path around them, in metres.</summary>
    public Vector2 Centre, HalfSize;

    /// <summary>Position on the path, from 0 to 1.</summary>
    public float Progress;

    /// <summary>Speed in metres per second, and radius of the corners in metres.</summary>
    public float Speed, CornerRadius = 4.2f;

    /// <summary>The model of the object. Its legs or pedals move with the distance covered.</summary>
    public ModelView MovedModel = null!;

    /// <summary>Whether this is a vehicle. It stops for vehicles with right of way, and doesn't move up and down like a pedestrian.</summary>
    public bool IsVehicle;

    // height in metres by which a step lifts the body, and steps per metre
    const float StepHeight = 0.05f, StepsPerMetre = 1.43f;

    float height, walkedDistance;

    protected override void OnCreated() => height = Object.LocalPosition.Y;

    protected override void OnStep()
    {
        if (IsVehicle && TrafficControl.MustStop(Object))
            return;
        var straight = (HalfSize - new Vector2(CornerRadius)) * 2;
        var bend = MathF.PI / 2 * CornerRadius;
        var round = (straight.X + straight.Y + bend * 2) * 2;
        Progress = (Progress + Speed * World.Time.Delta / round) % 1;
        MovedModel.WalkedDistance = walkedDistance = (walkedDistance + Speed * World.Time.Delta / Object.LocalScale.X) % 1400;
        var at = Progress * round;
        for (var side = 0; side < 4; side++)
        {
            var length = side % 2 == 0 ? straight.X : straight.Y;
            if (at < length + bend)
            {
                Place(side, at, length);
                return;
            }
            at -= length + bend;
        }
    }

    /// <summary>Moves the object to its place on one side of the path. A side is a straight line with a corner at its end.</summary>
    void Place(int side, float at, float length)
    {
        var across = side % 2 == 0 ? HalfSize.Y : HalfSize.X;
        var (along, outwards, heading) = (at - length / 2, across, 0f);
        if (at > length)
        {
            var angle = (at - length) / CornerRadius;
            (along, outwards, heading) = (length / 2 + MathF.Sin(angle) * CornerRadius, across - CornerRadius + MathF.Cos(angle) * CornerRadius, angle);
        }
        // clockwise seen from above, starting westwards on the south side
        var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
        var local = new Vector2(-along, outwards);
        var place = new Vector2(local.X * cos - local.Y * sin, local.X * sin + local.Y * cos) + Centre;
        Object.LocalPosition = new Vector3(place.X,
            IsVehicle ? height : height + MathF.Abs(MathF.Cos(walkedDistance * StepsPerMetre * MathF.PI)) * StepHeight, place.Y);
        Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2 - side * MathF.PI / 2 - heading);
    }
}
