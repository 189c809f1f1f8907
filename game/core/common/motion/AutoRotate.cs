namespace Vantor;

/// <summary>Turns about its own axes for ever.</summary>
public class AutoRotate : Component
{
    /// <summary>How much of the speed each axis gets.</summary>
    public Vector3 rotation;

    /// <summary>Degrees a second.</summary>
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
        Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Maths.FromAngles(rotation * speed * World.Time.Delta));

    public void ResetRotation() => Object.LocalRotation = initialRotation;
}
