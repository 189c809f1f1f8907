namespace Engine;

/// <summary>A tween that shakes a value: it moves the value around the original one, and restores the original at the end.</summary>
/// <param name="write">A function that sets the value. Its arguments are the original value and the current distance from it.</param>
public sealed class ShakeTween<T>(object target, Func<T> read, Action<T, Vector3> write, Func<float, Vector3> offset) : Tween(target)
{
    T original = default!;

    protected override void ReadInitialState() => original = read();

    protected override void ShowProgress(float progress) => write(original, progress >= 1 ? Vector3.Zero : offset(progress));
}

/// <summary>Extension methods that create tweens to shake objects.</summary>
public static class ShakeTweenExtensions
{
    /// <summary>Shakes the position of an object.</summary>
    /// <param name="vibrationsPerSecond">Jolts per second.</param>
    /// <param name="maxRandomDegrees">How many degrees a jolt may differ from the direction opposite to the last one.</param>
    public static Tween TweenPositionShake(this SceneObject target, float seconds, Vector3 maxOffset,
        int vibrationsPerSecond = 10, float maxRandomDegrees = 90, bool fades = true)
    {
        var random = World.Current.Random;
        var jolts = new Vector3[Math.Max(2, (int)(vibrationsPerSecond * seconds)) + 1];
        var angle = random.NextSingle() * 360;
        for (var index = 1; index < jolts.Length - 1; index++)
        {
            angle += 180 + (random.NextSingle() * 2 - 1) * maxRandomDegrees;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var weight = fades ? 1 - index / (float)jolts.Length : 1;
            jolts[index] = new Vector3(cos, sin, cos * sin) * maxOffset * weight;
        }

        World.Current.Tweens.SkipToEnd<ShakeTween<Vector3>>(target);
        return new ShakeTween<Vector3>(target, () => target.LocalPosition, (place, offset) => target.LocalPosition = place + offset, Between)
        { Seconds = seconds, Ease = Ease.Linear };

        Vector3 Between(float progress)
        {
            var position = progress * (jolts.Length - 1);
            return Vector3.Lerp(jolts[(int)position], jolts[(int)position + 1], position % 1);
        }
    }

    /// <summary>Rotates an object with a jerk, and lets it swing back and forth until it comes to rest.</summary>
    /// <param name="firstSwingDegrees">The first swing in degrees about each axis.</param>
    public static Tween TweenRotationSwing(this SceneObject target, Vector3 firstSwingDegrees, float seconds, int vibrations = 10)
    {
        World.Current.Tweens.SkipToEnd<ShakeTween<Quaternion>>(target);
        return new ShakeTween<Quaternion>(target, () => target.LocalRotation, (turn, offset) => target.LocalRotation = turn * Maths.AnglesToRotation(offset),
            progress => firstSwingDegrees * (MathF.Sin(progress * MathF.PI * vibrations * seconds) * (1 - progress)))
        { Seconds = seconds, Ease = Ease.Linear };
    }
}
