namespace Vantor;

/// <summary>A marker that rides on the end of a bar.</summary>
public class EdgeBar : Component
{
    public FillBar? fillBar;
    public Rect? edgeRect;

    /// <summary>Hides the marker while the bar is empty or full.</summary>
    public bool disableOnLimits;

    float fillAmount = -1, barWidth;

    protected override void OnStep()
    {
        if (fillBar is null || edgeRect is null)
            return;
        var (value, bar) = (fillBar.GetFillBarValue(), fillBar.GetFill());
        if (fillAmount == value && barWidth == bar.Width)
            return;
        (fillAmount, barWidth) = (value, bar.Width);
        SetLimitPosition(bar, edgeRect, fillAmount);
        if (disableOnLimits)
            edgeRect.Object.SetActive(fillAmount is not (0 or 1));
    }

    /// <summary>Puts something that is anchored in a bar's middle at a share of its length.</summary>
    public static void SetLimitPosition(Rect rectBar, Rect limitRect, float fillAmount) =>
        limitRect.AnchoredPosition = limitRect.AnchoredPosition with { X = rectBar.Width * (fillAmount - 0.5f) };
}
