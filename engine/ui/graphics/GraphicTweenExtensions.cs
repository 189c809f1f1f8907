namespace Engine;

/// <summary>Extension methods that create tweens for the colours and the transparency of the interface.</summary>
public static class GraphicTweenExtensions
{
    public static ValueTween<Colour> TweenTint(this Graphic target, Colour to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, () => target.Tint, to, value => target.Tint = value, Colour.Lerp)
        {
            Seconds = seconds,
            Ease = ease,
            DelaySeconds = delay,
            IgnoresTimeScale = unscaled,
        };

    public static ValueTween<float> TweenAlpha(this CanvasGroup target, float to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        target.TweenValue(() => target.Alpha, to, value => target.Alpha = value, seconds, ease, delay, unscaled);
}
