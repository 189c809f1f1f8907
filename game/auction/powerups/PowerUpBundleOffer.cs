namespace Vantor.UI;

/// <summary>The popup that sells power-ups for auctions.</summary>
public partial class PowerUpBundleOffer : Component
{
    public const string PageName = "IN_POWER_UP_OFFER";

    const float ClosingDelay = 0.5f;

    public AddressableScriptableReference<SettingsIAPStoreScriptable> settingsIAPStore = new();
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePages = new();
    public UIPage uiPage = null!;
    public List<PowerUpBundleElement> bundleElements = [];
    public GameProductBuyButton buyButton = null!;

    public string gameProductId { get; private set; } = "";

    /// <param name="extraInfo">The text that tells analytics why the player was offered this product.</param>
    public void Fill(string gameProductId, string extraInfo)
    {
        this.gameProductId = gameProductId;
        buyButton.SetProduct(gameProductId, ClosePopup, extraInfo, textButton: "");

        // the caller opens the popup after this method, so it can only be closed later
        var isProductValid = FillCards();
        if (!isProductValid)
            CallLater(ClosingDelay, ClosePopup);
    }

    /// <summary>Shows a card for each kind of power-up in the product. Returns false if the product doesn't exist or contains anything else.</summary>
    bool FillCards()
    {
        var product = settingsIAPStore.Value.Data.storeData.GetProductByID(gameProductId);
        if (product is null)
        {
            VtrLogger.LogException($"Product '{gameProductId}' for power-up bundle not found.");
            return false;
        }

        foreach (var (index, card) in bundleElements.Index())
        {
            // there are more cards than most products need
            var isNeeded = index < product.rewards.Count;
            card.Object.SetActive(isNeeded);
            if (!isNeeded)
                continue;

            var reward = product.rewards[index];
            var type = reward.GetRewardSubType();
            if (!Currencies.IsCurrencyPowerUp(type))
            {
                VtrLogger.LogException($"Invalid reward '{type}' for power-up bundle '{gameProductId}'.");
                return false;
            }

            card.Fill(type, (int)reward.value);
        }

        return true;
    }

    public void OpenPopup() => Send(new TriggerOpenPopup(PageName));

    public void ClosePopup()
    {
        if (uiPage.isPageEnabled)
            Send(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Waits until no popup is open any more.</summary>
    public IEnumerator WaitUntilClosed()
    {
        do
            yield return null;
        while (runtimePages.Value.Data.HasPopupOpen);
    }
}
