namespace Vantor.UI;

/// <summary>Progress bar for the minor levels. It consists of two bars: one shows a new level immediately, the other one follows slowly.</summary>
public class UpgradeBarController : Component
{
    public FillBar fillBar = null!, underFillBar = null!;
    public Text percentageText = null!;

    /// <summary>Returns how much of a level is complete, from 0 to 1. A level without minor levels counts as complete.</summary>
    static float GetFillFraction(int totalMinor, int currentMinor) => totalMinor == 0 ? 1 : (float)currentMinor / totalMinor;

    public virtual void StartMinorBar(int totalMinor, int currentMinor)
    {
        ResetMinorBar();
        var fill = GetFillFraction(totalMinor, currentMinor);
        fillBar.SetTargetFillValue(fill, force: true);
        underFillBar.SetTargetFillValue(fill, force: true);
        UpdateText(fill);
    }

    /// <summary>Shows how many minor levels the player has bought.</summary>
    /// <param name="underOnly">True to update only the bar that changes immediately, not the one that follows slowly.</param>
    public virtual void SetMinorBar(int totalMinor, int currentMinor, bool underOnly = false)
    {
        var fill = GetFillFraction(totalMinor, currentMinor);
        underFillBar.SetTargetFillValue(fill, force: true);
        if (!underOnly)
            fillBar.SetTargetFillValue(fill);
        UpdateText(fill);
    }

    public void ResetMinorBar()
    {
        fillBar.ResetBar();
        underFillBar.ResetBar();
    }

    public void UpdateText(float fill) => percentageText.Content = HelperConvertAndFormat.FormatPercent((int)(fill * 100));
}
