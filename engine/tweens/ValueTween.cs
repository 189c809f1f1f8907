namespace Engine;

/// <summary>A tween that changes one value of an object from its current value to another.</summary>
/// <param name="mix">A function that returns the value at a certain progress, from the first value, the last one and this progress.</param>
public sealed class ValueTween<T>(object target, Func<T> read, T to, Action<T> write, Func<T, T, float, T> mix) : Tween(target)
{
    T from = default!;

    protected override void ReadInitialState() => from = read();

    protected override void ShowProgress(float progress)
    {
        // at the end, the value is exact, without rounding errors
        var value = progress == 1 ? to : mix(from, to, progress);
        write(value);
    }
}

/// <summary>Extension methods that create tweens for the position, scale, rotation and size of objects, and for any other value. Each begins after a delay in
/// seconds. If it is unscaled, it keeps its speed while game time is slowed or stopped.</summary>
public static class TweenExtensions
{
    public static ValueTween<float> TweenValue(this object target, Func<float> read, float to, Action<float> write, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, read, to, write, Maths.Lerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };

    public static ValueTween<Vector3> TweenPosition(this SceneObject target, Vector3 to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, () => target.Position, to, value => target.Position = value, Vector3.Lerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };

    public static ValueTween<Vector3> TweenLocalPosition(this SceneObject target, Vector3 to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, () => target.LocalPosition, to, value => target.LocalPosition = value, Vector3.Lerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };

    public static ValueTween<Vector3> TweenScale(this SceneObject target, Vector3 to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, () => target.LocalScale, to, value => target.LocalScale = value, Vector3.Lerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };

    public static ValueTween<Quaternion> TweenRotation(this SceneObject target, Quaternion to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target, () => target.LocalRotation, to, value => target.LocalRotation = value, Quaternion.Slerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };

    public static ValueTween<Vector2> TweenSize(this AnchoredRect target, Vector2 to, float seconds,
        Ease ease = Ease.QuadOut, float delay = 0, bool unscaled = false) =>
        new(target.Object, () => target.SizeDelta, to, value => target.SizeDelta = value, Vector2.Lerp)
        { Seconds = seconds, Ease = ease, DelaySeconds = delay, IgnoresTimeScale = unscaled };
}
