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

    /// <summary>Returns how much of the way is done after a share of the time. Both go from 0 to 1; only BackIn and BackOut go a little beyond.</summary>
    public static float At(this Ease ease, float time) => ease switch
    {
        Ease.QuadIn => time * time,
        Ease.QuadOut => 1 - (1 - time) * (1 - time),
        Ease.QuadInOut => time < 0.5f ? 2 * time * time : 1 - 2 * (1 - time) * (1 - time),
        Ease.SineInOut => (1 - MathF.Cos(MathF.PI * time)) / 2,
        Ease.ExpoIn => time <= 0 ? 0 : MathF.Pow(2, 10 * (time - 1)),
        Ease.ExpoOut => time >= 1 ? 1 : 1 - MathF.Pow(2, -10 * time),
        Ease.BackIn => time * time * ((Overshoot + 1) * time - Overshoot),
        Ease.BackOut => 1 - (1 - time) * (1 - time) * ((Overshoot + 1) * (1 - time) - Overshoot),
        _ => time,
    };
}
