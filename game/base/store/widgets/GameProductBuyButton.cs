namespace Vantor.UI;

/// <summary>A button that sells one product of the store for an in-game currency, real money or a watched ad.</summary>
public sealed class GameProductBuyButton : Component
{
    public CostButtonUI costButton = null!;
    public IAPButton iapButton = null!;
    public AdButton adButton = null!;
    public string gameProductId = "";

    Action? onBuySuccessCallback;

    /// <summary>The purpose of the purchase, for analytics. Empty if it isn't known.</summary>
    string virtualTransactionExtraInfo = "";

    readonly SingleTaskRunner purchase = new();

    /// <summary>True from the start of a purchase until the server has answered. If the price is real money, also until the result popup is closed.</summary>
    public bool IsBuying => purchase.IsBusy || iapButton.IsBuying;

    /// <summary>True if the player can see a button for this product. There is none if the product costs an ad and no ads are available.</summary>
    public bool HasButton => costButton.Object.IsActiveSelf || iapButton.Object.IsActiveSelf || adButton.Object.IsActiveSelf;

    public static GameProductBuyButton Build(SceneObject parent, string name = "buy") =>
        parent.AddColumn(spacing: 0, name: name).SetSize(grow: 1).Add<GameProductBuyButton>(button =>
        {
            // SetProduct sets the labels and shows one of the three buttons
            button.costButton = button.Object.AddCostButton(label: "", name: name);
            button.iapButton = button.Object.AddIAPButton();
            button.adButton = button.Object.AddAdButton(label: "", adLocation: "");
        });

    /// <summary>Shows the button that fits the product's price.</summary>
    /// <param name="onBuySuccessCallback">Called when the player has bought the product.</param>
    /// <param name="extraInfo">The purpose of the purchase, for analytics.</param>
    /// <param name="textButton">The label. Not used if the price is real money.</param>
    public void SetProduct(string gameProductId, Action? onBuySuccessCallback, string extraInfo, string textButton)
    {
        this.gameProductId = gameProductId;
        this.onBuySuccessCallback = onBuySuccessCallback;
        virtualTransactionExtraInfo = extraInfo;

        // hide all three buttons; ShowButtonFor shows one of them again
        costButton.Object.SetActive(false);
        iapButton.Object.SetActive(false);
        adButton.Object.SetActive(false);

        var product = GameData.StoreSettings.storeData.GetProductByID(gameProductId);
        if (product is null)
            VtrLogger.LogException($"Product {gameProductId} not found in store data");
        else
            ShowButtonFor(product, textButton);
    }

    void ShowButtonFor(ProductData product, string textButton)
    {
        switch (product.productCostType)
        {
            case CurrencyType.AD_WATCH:
                // FillAdButton shows the button itself, but only if ads are available
                adButton.FillAdButton(_ => BuyWithCost(), adLocation: gameProductId, textButton);
                break;

            case CurrencyType.REAL_MONEY:
                iapButton.Object.SetActive(true);
                iapButton.FillIAPButton(gameProductId, _ => onBuySuccessCallback?.Invoke(), virtualTransactionExtraInfo);
                break;

            default:
                costButton.Object.SetActive(true);
                costButton.FillCheckCostButton(BuyWithCost, textButton, Currencies.CreateCost(product.productCostType, product.pricing.cost));
                break;
        }
    }

    void BuyWithCost() => BuyProduct().Forget();

    async Task BuyProduct()
    {
        // false also for the second tap of a double tap
        var isBought = await purchase.RunUnlessBusy(SendPurchase);
        if (isBought)
            onBuySuccessCallback?.Invoke();
    }

    /// <summary>Buys the product without a payment of real money. Returns whether the server has accepted this.</summary>
    async Task<bool> SendPurchase()
    {
        // tell analytics the purpose of the transaction that follows
        if (virtualTransactionExtraInfo.Length > 0)
            Send(new TriggerVirtualTransactionExtraInfo(virtualTransactionExtraInfo));

        var store = GameData.Get<RuntimePlayerStoreScriptable>().Data;
        var result = await store.PostPurchaseStoreItem(gameProductId, receipt: null, canFail: false);
        return result.isSuccess;
    }
}
