namespace Engine;

/// <summary>How the speed of a tween changes during its time.</summary>
public enum Ease
{
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    SineInOut,
    ExpoIn,
    ExpoOut,
    BackIn,
    BackOut,
}

public static class EaseExtensions
{
    const float Overshoot = 1.70158f;

    /// <summary>Converts the elapsed fraction of a tween's time to its progress. Both go from 0 to 1, but the progress of BackIn and BackOut also
    /// goes a little beyond.</summary>
    public static float GetProgress(this Ease ease, float elapsedFraction) => ease switch
    {
        Ease.QuadIn => elapsedFraction * elapsedFraction,
        Ease.QuadOut => 1 - (1 - elapsedFraction) * (1 - elapsedFraction),
        Ease.QuadInOut => elapsedFraction < 0.5f ? 2 * elapsedFraction * elapsedFraction : 1 - 2 * (1 - elapsedFraction) * (1 - elapsedFraction),
        Ease.SineInOut => (1 - MathF.Cos(MathF.PI * elapsedFraction)) / 2,
        Ease.ExpoIn => elapsedFraction <= 0 ? 0 : MathF.Pow(2, 10 * (elapsedFraction - 1)),
        Ease.ExpoOut => elapsedFraction >= 1 ? 1 : 1 - MathF.Pow(2, -10 * elapsedFraction),
        Ease.BackIn => elapsedFraction * elapsedFraction * ((Overshoot + 1) * elapsedFraction - Overshoot),
        Ease.BackOut => 1 - (1 - elapsedFraction) * (1 - elapsedFraction) * ((Overshoot + 1) * (1 - elapsedFraction) - Overshoot),
        _ => elapsedFraction,
    };
}
