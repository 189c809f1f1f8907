namespace Vantor;

/// <summary>Turns the wheels of a car at the speed at which it drives.</summary>
public sealed class WheelAnimation : Component
{
    const float WheelRadius = 0.42f;

    readonly List<SceneObject> wheels = [];
    Vector3 lastPosition;

    /// <summary>Finds the wheels of the car. This object can have another car each time it becomes active.</summary>
    protected override void OnEnabled()
    {
        lastPosition = Object.Position;
        wheels.Clear();
        if (Object.GetInBranch<ModelView>() is not { } car)
            return;

        foreach (var part in car.Model.Parts)
        {
            var isWheel = part.Name.StartsWith("wheel", StringComparison.Ordinal);
            if (isWheel && car.FindPart(part.Name) is { } wheel)
                wheels.Add(wheel);
        }
    }

    protected override void OnStep()
    {
        var distance = Vector3.Distance(Object.Position, lastPosition);
        lastPosition = Object.Position;
        if (distance <= 0)
            return;

        // the distance divided by the radius is the angle in radians
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, distance / WheelRadius);
        foreach (var wheel in wheels)
            wheel.LocalRotation *= rotation;
    }
}
