namespace Vantor.UI;

/// <summary>A button for an action that has a price and also requires the player to watch an ad.</summary>
public class AdCostButtonUI : Component
{
    public CostButtonUI costButtonUI = null!;
    public AdButton adButton = null!;

    /// <param name="preConditionCallback">Called after a tap. If it returns false, no ad is shown. Null to always show it.</param>
    /// <param name="costData">The price. The callback must charge the player.</param>
    public void FillButton(Func<bool>? preConditionCallback, Action<OnShowAdEnd> onFullAdWatchedCallback,
        string textButton, CostData? costData, string adLocation)
    {
        costButtonUI.FillCheckCostButton(WatchIfAllowed, "", costData);
        adButton.FillAdButton(onFullAdWatchedCallback, adLocation);
        adButton.SetText(textButton, setIconAd: true);

        void WatchIfAllowed()
        {
            var isAllowed = preConditionCallback is null || preConditionCallback();
            if (isAllowed)
                adButton.WatchAd();
        }
    }

    public void DisableButton(bool disable) => costButtonUI.DisableButton(disable);
}
