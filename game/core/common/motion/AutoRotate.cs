namespace Vantor;

/// <summary>Rotates an object endlessly about its own axes.</summary>
public class AutoRotate : Component
{
    /// <summary>Rotation around the x, y and z axis, as multiples of <see cref="speed"/>. For example, (0, 1, 0) turns the object around the y axis.</summary>
    public Vector3 rotation;

    /// <summary>Degrees per second.</summary>
    public float speed = 10;

    public bool resetOnEnable;

    Quaternion initialRotation;

    protected override void OnCreated() => initialRotation = Object.LocalRotation;

    protected override void OnEnabled()
    {
        if (resetOnEnable)
            ResetRotation();
    }

    protected override void OnStep() =>
        Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Maths.AnglesToRotation(rotation * speed * World.Time.DeltaSeconds));

    public void ResetRotation() => Object.LocalRotation = initialRotation;
}
