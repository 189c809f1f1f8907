namespace Vantor.UI;

/// <summary>Lets the picture of a character breathe and sway a little. The object needs a pivot at its lower edge.</summary>
public sealed class IdleMovement : Component
{
    const float BreathDepth = 0.012f, BreathSpeed = 2.1f, SwayDegrees = 0.9f, SwaySpeed = 0.9f;

    /// <summary>How far ahead of others this character is, in seconds. Characters beside each other need different values, so that they don't move in step.</summary>
    public float SecondsAhead { get; set; }

    /// <summary>How much more the character moves than usual. Large pictures, or people who are happy or angry, need a value above 1.</summary>
    public float Liveliness { get; set; } = 1;

    protected override void OnStep()
    {
        var time = World.Time.UnscaledAnimationSeconds + SecondsAhead;
        Object.LocalScale = new(1, 1 + Liveliness * BreathDepth * MathF.Sin(time * BreathSpeed), 1);
        Object.LocalEulerAngles = new(0, 0, Liveliness * SwayDegrees * MathF.Sin(time * SwaySpeed));
    }
}
