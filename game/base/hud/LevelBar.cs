namespace Vantor.UI;

/// <summary>The progress bar of a level, with a shining end. Changes can be animated.</summary>
public class LevelBar : Component
{
    const float AnimationSeconds = 1;

    /// <summary>The filled part of the bar. It begins at the left.</summary>
    public AnchoredRect filledPart = null!;

    /// <summary>The shown progress, from 0 to 1. A new value is shown immediately, and ends an animation.</summary>
    public float Progress
    {
        get => filledPart.AnchorMax.X;
        set
        {
            World.Tweens.Kill(this);
            ShowProgress(value);
        }
    }

    void ShowProgress(float value)
    {
        filledPart.AnchorMax = new(value, 1);

        // a smaller part would only be a thin line at the bar's round end
        filledPart.Object.Get<BoxGraphic>()?.Enabled = value >= FillBar.MinVisibleValue;
    }

    public void AnimateTo(float progress)
    {
        World.Tweens.Kill(this);
        this.TweenValue(() => Progress, progress, ShowProgress, AnimationSeconds);
    }

    /// <summary>
    /// Animates the bar to a new value. A value that is lower than the current one means that a new level has begun, so the bar first fills up to its end.
    /// </summary>
    public void AnimateThroughLevelUp(float newProgress)
    {
        if (newProgress >= Progress)
        {
            AnimateTo(newProgress);
            return;
        }

        // the values from 1 to 2 stand for the new level
        World.Tweens.Kill(this);
        this.TweenValue(() => Progress, 1 + newProgress, ShowProgressOfTwoLevels, AnimationSeconds);

        // not above the new value, because even a rounding error would look like another new level at the next change
        void ShowProgressOfTwoLevels(float progress) => ShowProgress(progress < 1 ? progress : MathF.Min(progress - 1, newProgress));
    }

    /// <summary>Returns where a value lies between the bounds of a level, from 0 to 1. Returns 0 for the last level, which has no upper bound.</summary>
    public static float GetLevelProgress(long currentValue, (int Min, int Max) levelBounds)
    {
        // a missing upper bound is stored as -1
        var hasUpperBound = levelBounds.Max > levelBounds.Min;
        if (!hasUpperBound)
            return 0;

        var levelSize = levelBounds.Max - (double)levelBounds.Min;
        var progress = (currentValue - (double)levelBounds.Min) / levelSize;
        return (float)Math.Clamp(progress, 0, 1);
    }
}
