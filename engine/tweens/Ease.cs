namespace Engine;

/// <summary>How the speed of a tween changes during its time. With In, it begins slowly; with Out, it ends slowly; with InOut, both.</summary>
public enum Ease
{
    Linear,
    QuadIn,

    /// <summary>Gets faster like <see cref="QuadIn"/>, but begins with half of its average speed, so that it doesn't seem to wait.</summary>
    HalfIn,
    QuadOut,
    QuadInOut,
    SineInOut,
    ExpoIn,
    ExpoOut,

    /// <summary>First moves a little in the opposite direction.</summary>
    BackIn,

    /// <summary>Moves a little beyond the end, and then back.</summary>
    BackOut,

    /// <summary>Like <see cref="BackOut"/>, but only about a third as far beyond the end. For large objects.</summary>
    SmallBackOut,
}

public static class EaseExtensions
{
    // with this factor, BackIn and BackOut go beyond the start or end by 10 % of the way
    const float Overshoot = 1.70158f;

    /// <summary>With this factor, SmallBackOut goes beyond the end by 3.7 % of the way.</summary>
    const float SmallOvershoot = 1;

    /// <summary>Converts the elapsed fraction of a tween's time to its progress. Both go from 0 to 1, but the progress of BackIn and BackOut also
    /// goes a little beyond.</summary>
    public static float GetProgress(this Ease ease, float elapsedFraction)
    {
        var remainingFraction = 1 - elapsedFraction;
        return ease switch
        {
            Ease.QuadIn => elapsedFraction * elapsedFraction,
            Ease.HalfIn => (elapsedFraction + elapsedFraction * elapsedFraction) / 2,
            Ease.QuadOut => 1 - remainingFraction * remainingFraction,
            Ease.QuadInOut when elapsedFraction < 0.5f => 2 * elapsedFraction * elapsedFraction,
            Ease.QuadInOut => 1 - 2 * remainingFraction * remainingFraction,
            Ease.SineInOut => (1 - MathF.Cos(MathF.PI * elapsedFraction)) / 2,
            Ease.ExpoIn when elapsedFraction <= 0 => 0,
            Ease.ExpoIn => MathF.Pow(2, 10 * (elapsedFraction - 1)),
            Ease.ExpoOut when elapsedFraction >= 1 => 1,
            Ease.ExpoOut => 1 - MathF.Pow(2, -10 * elapsedFraction),
            Ease.BackIn => elapsedFraction * elapsedFraction * ((Overshoot + 1) * elapsedFraction - Overshoot),
            Ease.BackOut => 1 - remainingFraction * remainingFraction * ((Overshoot + 1) * remainingFraction - Overshoot),
            Ease.SmallBackOut => 1 - remainingFraction * remainingFraction * ((SmallOvershoot + 1) * remainingFraction - SmallOvershoot),
            _ => elapsedFraction,
        };
    }
}
