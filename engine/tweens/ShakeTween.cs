namespace Engine;

/// <summary>A tween that shakes a value: it moves the value around the original one, and restores the original at the end. If something else changes the value
/// meanwhile, for example a transition that moves the object, the new value takes the place of the original one.</summary>
/// <param name="read">A function that returns the current value.</param>
/// <param name="getOffset">A function that returns the distance from the original value at a certain progress.</param>
/// <param name="applyOffset">A function that sets the value. Its arguments are the original value and the current distance from it.</param>
public sealed class ShakeTween<T>(object target, Func<T> read, Func<float, Vector3> getOffset, Action<T, Vector3> applyOffset) : Tween(target)
{
    T original = default!;

    /// <summary>The value after the last change by this tween.</summary>
    T shaken = default!;

    protected override void ReadInitialState()
    {
        original = read();
        shaken = original;
    }

    protected override void ShowProgress(float progress)
    {
        var current = read();
        var wasChangedByOthers = !EqualityComparer<T>.Default.Equals(current, shaken);
        if (wasChangedByOthers)
            original = current;

        var offset = progress >= 1 ? Vector3.Zero : getOffset(progress);
        applyOffset(original, offset);

        // rounding can change the value a little, which the next step must not take for a change by others
        shaken = read();
    }
}

/// <summary>Extension methods that create tweens to shake objects.</summary>
public static class ShakeTweenExtensions
{
    /// <summary>Shakes the position of an object. If it is still shaking, the old tween ends first, so that its original position is known.</summary>
    /// <param name="maxRandomDegrees">How many degrees a jolt may differ from the direction opposite to the last one.</param>
    /// <param name="fades">True if each jolt is weaker than the last one.</param>
    public static Tween TweenPositionShake(this SceneObject target, float seconds, Vector3 maxOffset,
        int joltsPerSecond = 10, float maxRandomDegrees = 90, bool fades = true)
    {
        var joltCount = Math.Max(2, (int)(joltsPerSecond * seconds));
        var offsets = CreateJoltOffsets(joltCount, maxOffset, maxRandomDegrees, fades);

        World.Current.Tweens.SkipToEnd<ShakeTween<Vector3>>(target);
        return new ShakeTween<Vector3>(target,
            read: () => target.LocalPosition,
            getOffset: GetOffset,
            applyOffset: (original, offset) => target.LocalPosition = original + offset)
        { Seconds = seconds, Ease = Ease.Linear };

        Vector3 GetOffset(float progress)
        {
            var completedJolts = progress * joltCount;
            var index = (int)completedJolts;
            var fractionOfJolt = completedJolts % 1;
            return Vector3.Lerp(offsets[index], offsets[index + 1], fractionOfJolt);
        }
    }

    /// <summary>Returns random points between which a shaken object moves. The first and the last one are its original position.</summary>
    static Vector3[] CreateJoltOffsets(int joltCount, Vector3 maxOffset, float maxRandomDegrees, bool fades)
    {
        var random = World.Current.Random;
        var offsets = new Vector3[joltCount + 1];
        var directionDegrees = random.NextSingle() * 360;
        for (var index = 1; index < joltCount; index++)
        {
            // roughly back in the opposite direction
            var randomDegrees = (random.NextSingle() * 2 - 1) * maxRandomDegrees;
            directionDegrees += 180 + randomDegrees;
            var (sine, cosine) = MathF.SinCos(directionDegrees * MathF.PI / 180);

            // the object also moves in depth, but only half as far, because the product of sine and cosine is at most 0.5
            var direction = new Vector3(cosine, sine, cosine * sine);
            var strength = fades ? 1 - index / (float)offsets.Length : 1;
            offsets[index] = direction * maxOffset * strength;
        }

        return offsets;
    }

    /// <summary>Rotates an object with a jerk, and lets it swing back and forth until it comes to rest. If it is still swinging, the old tween ends first, so
    /// that its original rotation is known.</summary>
    /// <param name="firstSwingDegrees">The first swing in degrees about each axis.</param>
    /// <param name="swingsPerSecond">How often per second the object swings to one side and back to the middle.</param>
    public static Tween TweenRotationSwing(this SceneObject target, Vector3 firstSwingDegrees, float seconds, int swingsPerSecond = 10)
    {
        World.Current.Tweens.SkipToEnd<ShakeTween<Quaternion>>(target);
        return new ShakeTween<Quaternion>(target,
            read: () => target.LocalRotation,
            getOffset: GetSwingDegrees,
            applyOffset: (original, degrees) => target.LocalRotation = original * Maths.AnglesToRotation(degrees))
        { Seconds = seconds, Ease = Ease.Linear };

        Vector3 GetSwingDegrees(float progress)
        {
            var swing = MathF.Sin(progress * MathF.PI * swingsPerSecond * seconds); // from -1 on one side to 1 on the other
            var strength = 1 - progress;
            return firstSwingDegrees * (swing * strength);
        }
    }
}
