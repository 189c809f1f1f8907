namespace Vantor.UI;

/// <summary>A button that sells one product of the store for an in-game currency, real money or a watched ad.</summary>
public sealed class GameProductBuyButton : Component
{
    public CostButtonUI costButton = null!;
    public IAPButton iapButton = null!;
    public AdButton adButton = null!;
    public string gameProductId = "";

    Action? onBuySuccessCallback;
    string virtualTransactionExtraInfo = "";

    readonly SingleTaskRunner purchase = new();

    /// <summary>True from the start of a purchase until the server has answered. If the price is real money, also until the result popup is closed.</summary>
    public bool IsBuying => purchase.IsBusy || iapButton.IsBuying;

    /// <summary>True if the player can see a button for this product. There is none if the product costs an ad and no ads are available.</summary>
    public bool HasButton => costButton.Object.IsActiveSelf || iapButton.Object.IsActiveSelf || adButton.Object.IsActiveSelf;

    public static GameProductBuyButton Build(SceneObject parent, string name = "buy") =>
        parent.AddColumn(spacing: 0, name: name).SetSize(grow: 1).Add<GameProductBuyButton>(button =>
        {
            button.costButton = button.Object.AddCostButton("", name: name);
            button.iapButton = button.Object.AddIAPButton();
            button.adButton = button.Object.AddAdButton("", "");
        });

    /// <param name="extraInfo">The purpose of the purchase, for analytics.</param>
    public void SetProduct(string gameProductId, Action? onBuySuccessCallback, string extraInfo, string textButton)
    {
        this.gameProductId = gameProductId;
        this.onBuySuccessCallback = onBuySuccessCallback;
        virtualTransactionExtraInfo = extraInfo;
        costButton.Object.SetActive(false);
        iapButton.Object.SetActive(false);
        adButton.Object.SetActive(false);
        switch (GameData.StoreSettings.storeData.GetProductByID(gameProductId))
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

    void BuyWithCost() => BuyProduct().Forget();

    async Task BuyProduct()
    {
        if (await purchase.RunUnlessBusy(SendPurchase))
            onBuySuccessCallback?.Invoke();
    }

    async Task<bool> SendPurchase()
    {
        if (virtualTransactionExtraInfo.Length > 0)
            Send(new TriggerVirtualTransactionExtraInfo(virtualTransactionExtraInfo));
        return (await GameData.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(gameProductId, null, canFail: false)).isSuccess;
    }
}
