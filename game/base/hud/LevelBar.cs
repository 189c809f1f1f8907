namespace Vantor.UI;

/// <summary>The bar of a level, whose end shines. It runs to its new value in a second.</summary>
public class LevelBar : Component
{
    const float SMOOTH_TIME = 1;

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

    void Show(float value)
    {
        fill.AnchorMax = new(value, 1);
        fill.Object.Get<Shape>()?.Enabled = value >= FillBar.LeastSeen;
    }

    public void GlideTo(float value)
    {
        World.Tweens.Kill(this);
        this.TweenValue(() => Value, value, Show, SMOOTH_TIME);
    }

    /// <summary>Like <see cref="GlideTo"/>, but a bar that begins anew with the next level is first seen to fill up.</summary>
    public void RiseTo(float value)
    {
        if (value >= Value)
        {
            GlideTo(value);
            return;
        }
        World.Tweens.Kill(this);
        this.TweenValue(() => Value, 1 + value, way => Show(way < 1 ? way : way - 1), SMOOTH_TIME);
    }

    /// <summary>How far a value has come between two bounds; a last level, which has no upper one, stays empty.</summary>
    public static float ShareOf(long value, (int Min, int Max) bounds) =>
        bounds.Min == bounds.Max ? 0 : (float)Math.Clamp((value - (double)bounds.Min) / (bounds.Max - (double)bounds.Min), 0, 1);
}
