namespace Vantor.Assemble;

/// <summary>Animates a vehicle that drives: its wheels, propellers and sails, and the movement of a boat on the water.</summary>
public sealed class VehicleAnimator : Component
{
    const float PropellerSpeed = 21, SailSeconds = 1.6f, FurledSailScale = 0.14f, FloatingHeight = 0.02f, FloatingAngle = 2.2f;

    // a propeller that is mounted higher than this, in units of the vehicle's model, is a helicopter's rotor and turns horizontally
    const float RotorHeight = 0.8f;

    readonly List<(PartMotion Motion, SceneObject Part, Quaternion Still, Vector3 Axis, float Size)> movingParts = [];
    double startTime;

    public AssembledItemView vehicle = null!;

    /// <summary>True if the vehicle floats on water.</summary>
    public bool isAfloat;

    protected override void OnCreated()
    {
        startTime = World.Time.ScaledSeconds;
        foreach (var part in vehicle.parts)
        {
            var visual = part.partVisual;
            var rest = part.partPivot.LocalPosition;
            if (part.IsEquivalentPart("car_wheel"))
                Add(PartMotion.WheelRoll, visual, Vector3.UnitZ, rest.Y);
            else if (part.IsEquivalentPart("wooden_propeller"))
                Add(PartMotion.PropellerTurn, visual, rest.Y > RotorHeight ? Vector3.UnitY : Vector3.UnitZ, 1);
            else if (part.IsEquivalentPart("striped_sail"))
                Add(PartMotion.SailUnfurl, visual, Vector3.UnitY, visual.LocalScale.X);
        }

        foreach (var part in vehicle.bodyModel!.Model.Parts)
            if (part.Name.StartsWith("tyre", StringComparison.Ordinal) && vehicle.bodyModel.FindPart(part.Name) is { } tyre)
                Add(PartMotion.WheelRoll, tyre, Vector3.UnitZ, 0.08f);

        void Add(PartMotion motion, SceneObject part, Vector3 axis, float size) => movingParts.Add((motion, part, part.LocalRotation, axis, size));
    }

    /// <summary>Turns the wheels by the distance that the vehicle has moved.</summary>
    public void RollWheels(float metres)
    {
        foreach (var (motion, part, _, axis, radius) in movingParts)
            if (motion == PartMotion.WheelRoll)
            {
                // wheels on the other side of the vehicle are mirrored, so they must turn in the opposite direction
                var side = MathF.Sign(Vector3.Dot(part.Forward, vehicle.Object.Forward));
                part.LocalRotation *= Quaternion.CreateFromAxisAngle(axis, -side * metres / (radius * vehicle.Object.Parent!.LocalScale.X));
            }
    }

    protected override void OnStep()
    {
        var time = (float)(World.Time.ScaledSeconds - startTime);
        foreach (var (motion, part, rest, axis, size) in movingParts)
            if (motion == PartMotion.PropellerTurn)
                part.LocalRotation *= Quaternion.CreateFromAxisAngle(axis, PropellerSpeed * World.Time.DeltaSeconds);
            else if (motion == PartMotion.SailUnfurl)
            {
                var unfurledFraction = Ease.BackOut.GetProgress(Math.Clamp(time / SailSeconds, 0, 1));
                part.LocalScale = part.LocalScale with { X = size * Maths.Lerp(FurledSailScale, 1, unfurledFraction) };
                part.LocalRotation = rest * Quaternion.CreateFromAxisAngle(axis, 0.1f * MathF.Sin(time * 1.1f));
            }
        if (!isAfloat)
            return;

        vehicle.bodyModel!.Object.LocalPosition = new(0, FloatingHeight * MathF.Sin(time * 1.7f), 0);
        vehicle.bodyModel.Object.LocalEulerAngles = new(FloatingAngle * MathF.Sin(time * 1.2f), 0, FloatingAngle * 0.6f * MathF.Sin(time * 0.9f));
    }

    enum PartMotion
    {
        WheelRoll,
        PropellerTurn,
        SailUnfurl,
    }
}
