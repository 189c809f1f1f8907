namespace Vantor;

/// <summary>Rocks a boat or a balloon gently. Unless it is moored, it also drifts back and forth.</summary>
public sealed class FloatingObjectAnimation : Component
{
    public bool IsMoored;

    Vector3 startPosition;
    float startAngle;

    protected override void OnCreated()
    {
        startPosition = Object.LocalPosition;
        startAngle = Object.LocalEulerAngles.Y;
    }

    protected override void OnStep()
    {
        // add the position, so that neighbouring boats don't move in step
        var time = World.Time.AnimationSeconds + startPosition.Z;
        var offset = new Vector3(0, MathF.Sin(time * 1.3f) * 0.06f, 0);
        if (!IsMoored)
        {
            offset.X = MathF.Sin(time * 0.09f) * 2;
            offset.Z = MathF.Sin(time * 0.07f) * 9;
        }

        Object.LocalPosition = startPosition + offset;

        var maxTurnDegrees = IsMoored ? 2 : 12;
        var angle = startAngle + MathF.Sin(time * 0.2f) * maxTurnDegrees;
        Object.LocalEulerAngles = new Vector3(MathF.Sin(time * 1.1f) * 2, angle, MathF.Sin(time * 0.9f) * 4);
    }
}
