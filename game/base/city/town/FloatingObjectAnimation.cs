namespace Vantor;

/// <summary>Rocks a boat or a balloon gently. Unless it is moored, it also drifts back and forth.</summary>
public sealed class FloatingObjectAnimation : Component
{
    public bool IsMoored;

    Vector3 startPosition;
    float startAngle;

    protected override void OnCreated() => (startPosition, startAngle) = (Object.LocalPosition, Object.LocalEulerAngles.Y);

    protected override void OnStep()
    {
        var time = World.Time.AnimationSeconds + startPosition.Z;
        var distance = IsMoored ? 0 : 1;
        Object.LocalPosition = startPosition
            + new Vector3(MathF.Sin(time * 0.09f) * 2 * distance, MathF.Sin(time * 1.3f) * 0.06f, MathF.Sin(time * 0.07f) * 9 * distance);
        Object.LocalEulerAngles = new Vector3(MathF.Sin(time * 1.1f) * 2,
            startAngle + MathF.Sin(time * 0.2f) * (IsMoored ? 2 : 12), MathF.Sin(time * 0.9f) * 4);
    }
}
