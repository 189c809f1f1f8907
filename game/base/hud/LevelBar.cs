namespace Vantor.UI;

/// <summary>The progress bar of a level, with a shining end. Changes can be animated.</summary>
public class LevelBar : Component
{
    const float SMOOTH_TIME = 1;

    /// <summary>The filled part of the bar. It begins at the left.</summary>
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
        fill.Object.Get<BoxGraphic>()?.Enabled = value >= FillBar.MinVisibleShare;
    }

    public void MoveTo(float progress)
    {
        World.Tweens.Kill(this);
        this.TweenValue(() => Value, progress, Show, SMOOTH_TIME);
    }

    /// <summary>
    /// Moves to a new value like <see cref="MoveTo"/>. If the value is lower, because a new level has begun, the bar first fills up to its end.
    /// </summary>
    public void FillUpTo(float value)
    {
        if (value >= Value)
        {
            MoveTo(value);
            return;
        }
        World.Tweens.Kill(this);
        this.TweenValue(() => Value, 1 + value, progress => Show(progress < 1 ? progress : progress - 1), SMOOTH_TIME);
    }

    /// <summary>Returns where a value lies between two bounds, from 0 to 1. Returns 0 for the last level, whose bounds are equal.</summary>
    public static float GetShare(long value, (int Min, int Max) levelBounds) =>
        levelBounds.Min == levelBounds.Max ? 0 : (float)Math.Clamp((value - (double)levelBounds.Min) / (levelBounds.Max - (double)levelBounds.Min), 0, 1);
}
