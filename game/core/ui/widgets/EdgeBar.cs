namespace Vantor;

/// <summary>Keeps a marker at the end of the filled part of a progress bar.</summary>
public class EdgeBar : Component
{
    public FillBar? fillBar;
    public AnchoredRect? edgeRect;

    /// <summary>True if the marker is hidden while the bar is empty or full.</summary>
    public bool disableOnLimits;

    /// <summary>The value and the width of the bar when the marker was last moved.</summary>
    float fillAmount = -1, barWidth;

    /// <summary>Moves the marker if the value or the width of the bar has changed.</summary>
    protected override void OnStep()
    {
        if (fillBar is null || edgeRect is null)
            return;

        var value = fillBar.GetFillBarValue();
        var fullBar = fillBar.GetFill();
        var hasChanged = value != fillAmount || fullBar.Width != barWidth;
        if (!hasChanged)
            return;

        fillAmount = value;
        barWidth = fullBar.Width;
        SetLimitPosition(fullBar, limitRect: edgeRect, fillAmount);
        if (disableOnLimits)
            edgeRect.Object.SetActive(fillAmount is not (0 or 1));
    }

    /// <summary>Places an object at a fraction of a bar's length. The object's anchor must be in the middle of the bar.</summary>
    public static void SetLimitPosition(AnchoredRect rectBar, AnchoredRect limitRect, float fillAmount) =>
        limitRect.AnchoredPosition = limitRect.AnchoredPosition with { X = rectBar.Width * (fillAmount - 0.5f) };
}
