namespace Vantor.UI;

/// <summary>
/// Progress bar for minor levels, the small upgrades within a building level. It consists of two bars: one shows a new minor level immediately, the other one
/// follows slowly.
/// </summary>
public class UpgradeBarController : Component
{
    public FillBar fillBar = null!, underFillBar = null!;
    public Text percentageText = null!;

    /// <summary>
    /// Returns the fraction of a building level's small upgrades (minor levels) that the player has bought, from 0 to 1. It is 1 if there are none to buy.
    /// </summary>
    static float GetFillFraction(int totalMinor, int currentMinor) => totalMinor == 0 ? 1 : (float)currentMinor / totalMinor;

    /// <summary>Shows how many minor levels the player has bought, without an animation.</summary>
    public virtual void StartMinorBar(int totalMinor, int currentMinor)
    {
        ResetMinorBar();
        var fill = GetFillFraction(totalMinor, currentMinor);
        fillBar.SetTargetFillValue(fill, force: true);
        underFillBar.SetTargetFillValue(fill, force: true);
        UpdateText(fill);
    }

    /// <summary>Shows that the player has bought another minor level. One of the two bars follows slowly.</summary>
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
