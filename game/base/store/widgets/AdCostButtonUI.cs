namespace Vantor.UI;

/// <summary>A button for an action that has a price and also requires the player to watch an ad.</summary>
public class AdCostButtonUI : Component
{
    public CostButtonUI costButtonUI = null!;
    public AdButton adButton = null!;

    public void FillButton(Func<bool>? preConditionCallback, Action<OnShowAdEnd> onFullAdWatchedCallback,
        string textButton, CostData? costData, string adLocation)
    {
        costButtonUI.FillCheckCostButton(WatchIfAllowed, "", costData);
        adButton.FillAdButton(onFullAdWatchedCallback, adLocation);
        adButton.SetText(textButton, setIconAd: true);

        void WatchIfAllowed()
        {
            if (preConditionCallback?.Invoke() != false)
                adButton.WatchAd();
        }
    }

    public void DisableButton(bool disable) => costButtonUI.DisableButton(disable);
}
