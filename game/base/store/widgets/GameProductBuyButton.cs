namespace Vantor.UI;

/// <summary>Sells one product of the store for what it costs: a currency of the game, money, or a watched ad.</summary>
public sealed class GameProductBuyButton : Component
{
    public CostButtonUI costButton = null!;
    public IAPButton iapButton = null!;
    public AdButton adButton = null!;
    public string gameProductId = "";

    Action? onBuySuccessCallback;
    string virtualTransactionExtraInfo = "";

    readonly OneAtATime purchase = new();

    /// <summary>The server hasn't answered yet.</summary>
    public bool IsBuying => purchase.IsBusy || iapButton.IsBuying;

    /// <summary>Nothing can be pressed for what is paid with ads that don't exist.</summary>
    public bool HasButton => costButton.Object.ActiveSelf || iapButton.Object.ActiveSelf || adButton.Object.ActiveSelf;

    public static GameProductBuyButton Build(SceneObject parent, string name = "buy") => parent.Column(null, 0, name: name).Sized(grow: 1).Add<GameProductBuyButton>(button =>
    {
        button.costButton = button.Object.CostButton("", name: name);
        button.iapButton = button.Object.IAPButton();
        button.adButton = button.Object.AdButton("", "");
    });

    /// <param name="extraInfo">Tells analytics what the currency was spent for.</param>
    public void Fill(string gameProductId, Action? onBuySuccessCallback, string extraInfo, string textButton)
    {
        (this.gameProductId, this.onBuySuccessCallback, virtualTransactionExtraInfo) = (gameProductId, onBuySuccessCallback, extraInfo);
        costButton.Object.SetActive(false);
        iapButton.Object.SetActive(false);
        adButton.Object.SetActive(false);
        switch (Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(gameProductId))
        {
            case null:
                VtrLogger.LogException($"Product {gameProductId} not found in store data");
                break;
            case { productCostType: CurrencyType.AD_WATCH }:
                adButton.FillAdButton(_ => BuyWithCost(), gameProductId, textButton);
                break;
            case { productCostType: CurrencyType.REAL_MONEY }:
                iapButton.Object.SetActive(true);
                iapButton.FillIAPButton(gameProductId, _ => onBuySuccessCallback?.Invoke(), extraInfo);
                break;
            case { } product:
                costButton.Object.SetActive(true);
                costButton.FillCheckCostButton(BuyWithCost, textButton, Currencies.CreateCost(product.productCostType, product.pricing.cost));
                break;
        }
    }

    void BuyWithCost() => Buy().Forget();

    async Task Buy()
    {
        if (await purchase.Do(Pay))
            onBuySuccessCallback?.Invoke();
    }

    async Task<bool> Pay()
    {
        if (virtualTransactionExtraInfo.Length > 0)
            Send(new TriggerVirtualTransactionExtraInfo(virtualTransactionExtraInfo));
        return (await Containers.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(gameProductId, null, canFail: false)).isSuccess;
    }
}
