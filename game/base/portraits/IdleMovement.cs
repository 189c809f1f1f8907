namespace Vantor.UI;

/// <summary>Lets the picture of a character breathe and sway a little. The object needs a pivot at its lower edge.</summary>
public sealed class IdleMovement : Component
{
    const float BreathDepth = 0.012f, BreathSpeed = 2.1f, SwayDegrees = 0.9f, SwaySpeed = 0.9f;

    protected override void OnStep()
    {
        var time = World.Time.UnscaledAnimationSeconds;
        Object.LocalScale = new(1, 1 + BreathDepth * MathF.Sin(time * BreathSpeed), 1);
        Object.LocalEulerAngles = new(0, 0, SwayDegrees * MathF.Sin(time * SwaySpeed));
    }
}
