namespace Vantor;

/// <summary>Rotates several objects by the same angles.</summary>
public class SyncAutoRotation : Component
{
    public bool enabledRotation = true;
    public List<SceneObject> transformRotationList = [];

    /// <summary>Rotation around the x, y and z axis, as multiples of <see cref="speed"/>. For example, (0, 1, 0) turns the objects around the y axis.</summary>
    public Vector3 directionRotation;

    public Vector3 startRotation;

    /// <summary>Degrees per second.</summary>
    public float speed = 10;

    /// <summary>If this isn't 0, the objects swing to both sides of their first angles, by this many degrees, and don't make full turns.</summary>
    public float swingDegrees;

    float swingSeconds;
    Vector3 currentRotation;
    bool hasStarted;

    protected override void OnStarted() => StartRotation();

    public void SetActiveRotation(bool enabledRotation)
    {
        this.enabledRotation = enabledRotation;
        StartRotation();
    }

    /// <summary>Turns the objects to their first angles, when the rotation is enabled for the first time.</summary>
    void StartRotation()
    {
        if (enabledRotation && !hasStarted)
        {
            hasStarted = true;
            SetAngles(startRotation);
        }
    }

    protected override void OnStep()
    {
        if (!enabledRotation)
            return;

        var makesFullTurns = swingDegrees == 0;
        if (makesFullTurns)
            SetAngles(currentRotation + directionRotation * speed * World.Time.DeltaSeconds);
        else
            Swing();
    }

    /// <summary>Turns the objects to and fro like a pendulum. They are fastest in the middle, where they turn with <see cref="speed"/>.</summary>
    void Swing()
    {
        // at full speed, the objects turn by swingDegrees while the angle in the sine grows by one radian
        var secondsPerRadian = swingDegrees / speed;
        swingSeconds += World.Time.DeltaSeconds;
        SetAngles(startRotation + directionRotation * swingDegrees * MathF.Sin(swingSeconds / secondsPerRadian));
    }

    void SetAngles(Vector3 angles)
    {
        // full turns are removed to keep the numbers small
        currentRotation = new(angles.X % 360, angles.Y % 360, angles.Z % 360);
        foreach (var target in transformRotationList)
            target.LocalEulerAngles = currentRotation;
    }
}
