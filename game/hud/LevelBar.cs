namespace Vantor.UI;

/// <summary>The bar of a level, whose end shines. It runs to its new value in a second.</summary>
public class LevelBar : Component
{
    const float SMOOTH_TIME = 1, NearlyFull = 0.99f;

    /// <summary>Stretches from the left.</summary>
    public Rect fill = null!;

    public float Value
    {
        get => fill.AnchorMax.X;
        set
        {
            World.Tweens.Kill(this);
            Show(value);
        }
    }

    void Show(float value) => fill.AnchorMax = new(value, 1);

    public void GlideTo(float value)
    {
        World.Tweens.Kill(this);
        this.TweenValue(() => Value, value, Show, SMOOTH_TIME);
    }

    /// <summary>Like <see cref="GlideTo"/>, but a bar that begins anew with the next level is first seen to fill up.</summary>
    public void RiseTo(float value)
    {
        if (value > Value)
            GlideTo(value);
        else if (value < Value && Value < NearlyFull)
            GlideTo(1);
        else
            Value = value;
    }

    /// <summary>How far a value has come between two bounds; a last level, which has no upper one, stays empty.</summary>
    public static float ShareOf(long value, (int Min, int Max) bounds) =>
        bounds.Min == bounds.Max ? 0 : (float)Math.Clamp((value - (double)bounds.Min) / (bounds.Max - (double)bounds.Min), 0, 1);
}
