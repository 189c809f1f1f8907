namespace Vantor;

/// <summary>Rotates an object endlessly about its own axes.</summary>
public class AutoRotate : Component
{
    /// <summary>Rotation around the x, y and z axis, as multiples of <see cref="speed"/>. For example, (0, 1, 0) turns the object around the y axis.</summary>
    public Vector3 rotation;

    /// <summary>Degrees per second.</summary>
    public float speed = 10;

    public bool resetOnEnable;

    /// <summary>True if all objects with the same speed have the same angle, so that one can replace another unnoticed.</summary>
    public bool isSynchronized;

    Quaternion initialRotation;

    protected override void OnCreated() => initialRotation = Object.LocalRotation;

    protected override void OnEnabled()
    {
        if (resetOnEnable)
            ResetRotation();
    }

    protected override void OnStep()
    {
        if (isSynchronized)
        {
            // the angle only depends on the time, and not on when the object was created
            var degrees = (float)(World.Time.ScaledSeconds * speed % 360);
            Object.LocalRotation = initialRotation * Maths.AnglesToRotation(rotation * degrees);
            return;
        }

        var turn = Maths.AnglesToRotation(rotation * speed * World.Time.DeltaSeconds);
        Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * turn);
    }

    public void ResetRotation() => Object.LocalRotation = initialRotation;
}
