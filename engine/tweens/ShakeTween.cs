namespace Engine;

/// <summary>Moves a value about where it stands, and brings it back there.</summary>
/// <param name="write">Gets the value as it was, and what is added to it now.</param>
public sealed class ShakeTween<T>(object target, Func<T> read, Action<T, Vector3> write, Func<float, Vector3> away) : Tween(target)
{
    T original = default!;

    protected override void Begin() => original = read();

    protected override void Show(float share) => write(original, share >= 1 ? Vector3.Zero : away(share));
}

/// <summary>Effects that shake.</summary>
public static class ShakeTweens
{
    /// <summary>Shakes a place.</summary>
    /// <param name="vibrations">Jolts in a second.</param>
    /// <param name="randomness">Degrees by which a jolt may miss the direction opposite to the last one.</param>
    public static Tween TweenShake(this SceneObject target, float seconds, Vector3 strength, int vibrations = 10, float randomness = 90, bool fades = true)
    {
        var random = World.Current.Random;
        var jolts = new Vector3[Math.Max(2, (int)(vibrations * seconds)) + 1];
        var angle = random.NextSingle() * 360;
        for (var index = 1; index < jolts.Length - 1; index++)
        {
            angle += 180 + (random.NextSingle() * 2 - 1) * randomness;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var weight = fades ? 1 - index / (float)jolts.Length : 1;
            jolts[index] = new Vector3(cos, sin, cos * sin) * strength * weight;
        }
        World.Current.Tweens.Complete<ShakeTween<Vector3>>(target);
        return new ShakeTween<Vector3>(target, () => target.LocalPosition, (place, away) => target.LocalPosition = place + away, Between) { Seconds = seconds, Ease = Ease.Linear };

        Vector3 Between(float share)
        {
            var at = share * (jolts.Length - 1);
            return Vector3.Lerp(jolts[(int)at], jolts[(int)at + 1], at % 1);
        }
    }

    /// <summary>Knocks an object out of its turn: it swings back and forth, ever less.</summary>
    /// <param name="angles">Degrees of the first swing.</param>
    public static Tween TweenPunch(this SceneObject target, Vector3 angles, float seconds, int vibrations = 10)
    {
        World.Current.Tweens.Complete<ShakeTween<Quaternion>>(target);
        return new ShakeTween<Quaternion>(target, () => target.LocalRotation, (turn, away) => target.LocalRotation = turn * Maths.FromAngles(away),
            share => angles * (MathF.Sin(share * MathF.PI * vibrations * seconds) * (1 - share)))
        { Seconds = seconds, Ease = Ease.Linear };
    }
}
