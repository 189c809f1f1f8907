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

        // all objects rise and fall a little, and those that aren't moored also drift back and forth
        var offset = new Vector3(0, Swing(time, speed: 1.3f, range: 0.06f), 0);
        if (!IsMoored)
        {
            offset.X = Swing(time, speed: 0.09f, range: 2);
            offset.Z = Swing(time, speed: 0.07f, range: 9);
        }

        Object.LocalPosition = startPosition + offset;

        var forwardTilt = Swing(time, speed: 1.1f, range: 2);
        var sideTilt = Swing(time, speed: 0.9f, range: 4);
        var turn = Swing(time, speed: 0.2f, range: IsMoored ? 2 : 12);
        Object.LocalEulerAngles = new Vector3(forwardTilt, startAngle + turn, sideTilt);
    }

    /// <summary>Returns a number that changes smoothly between the positive and the negative value of the range.</summary>
    static float Swing(float time, float speed, float range) => MathF.Sin(time * speed) * range;
}
