namespace Vantor.UI;

/// <summary>A button that sells one product for real money.</summary>
public class IAPButton : ButtonUIBase
{
    public Text text = null!;
    public string gameProductId = "";

    readonly Listeners listeners = new();
    Action<PurchaseResult>? onBuySuccessCallback;

    /// <summary>The purpose of the purchase, for analytics. Empty if it isn't known.</summary>
    string virtualTransactionExtraInfo = "";

    /// <summary>The text before the price, or null.</summary>
    string? label;

    readonly SingleTaskRunner purchase = new();

    /// <summary>True while the player pays and the goods are requested for the first time.</summary>
    bool isPaying;

    /// <summary>True from the start of a purchase until the player has closed the popup that shows its result.</summary>
    public bool IsBuying => purchase.IsBusy;

    /// <summary>The building for which the product is bought, or null if it doesn't belong to a building.</summary>
    protected virtual BuildingPurchaseParameters? TargetBuilding => null;

    protected override void OnCreated() => listeners
        .Add<OnIAPInitializationSuccessful>(_ => ShowPrice())
        .Add<OnPurchaseDelivered>(OnPurchaseDelivered);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Reports the purchase as successful if the server delivers the product after the payment has ended.</summary>
    void OnPurchaseDelivered(OnPurchaseDelivered delivery)
    {
        var isDeliveredLate = delivery.gameProductId == gameProductId && !isPaying;
        if (isDeliveredLate && Object.IsActiveInHierarchy)
            onBuySuccessCallback?.Invoke(new(PurchaseOutcome.Bought, Response: delivery.answer));
    }

    /// <param name="onBuySuccessCallback">
    /// Called when the player has closed the success popup. Also called if the server delivers the product later, while this button is visible.
    /// </param>
    /// <param name="extraInfo">The purpose of the purchase, for analytics.</param>
    /// <param name="label">The text before the price.</param>
    public void FillIAPButton(string gameProductId, Action<PurchaseResult>? onBuySuccessCallback, string extraInfo = "", string? label = null)
    {
        this.gameProductId = gameProductId;
        this.onBuySuccessCallback = onBuySuccessCallback;
        virtualTransactionExtraInfo = extraInfo;
        this.label = label;
        ShowPrice();
    }

    void ShowPrice()
    {
        if (gameProductId.Length == 0)
            return;

        var storeProductId = GameData.StoreSettings.storeData.GetProductStoreIdByGameId(gameProductId);
        var price = IAPController.Instance.GetStringProductPriceFromStore(storeProductId);
        text.Content = string.IsNullOrEmpty(label) ? price : $"{label} {price}";
    }

    public override void OnClick()
    {
        base.OnClick();
        purchase.RunUnlessBusy(BuyIAP).Forget();
    }

    /// <summary>Lets the player pay, and shows the result. The task ends when the player has closed the popup with the result.</summary>
    async Task BuyIAP()
    {
        var hasPurpose = virtualTransactionExtraInfo.Length > 0;
        if (hasPurpose)
            SetPurposeOfNextTransaction(virtualTransactionExtraInfo);

        var result = await Pay();
        if (result.IsBought)
        {
            await ShowPurchasedProduct();
            onBuySuccessCallback?.Invoke(result);
            return;
        }

        // there was no transaction, and the next one has another purpose
        if (hasPurpose)
            SetPurposeOfNextTransaction("");
        await PurchasePopups.ShowError(result);
    }

    static void SetPurposeOfNextTransaction(string purpose) => Send(new TriggerVirtualTransactionExtraInfo(purpose));

    async Task<PurchaseResult> Pay()
    {
        isPaying = true;
        try
        {
            return await StartPurchase();
        }
        finally
        {
            isPaying = false;
        }
    }

    /// <summary>Called when the player taps the button. Starts the payment, and returns how the purchase ended.</summary>
    protected virtual Task<PurchaseResult> StartPurchase() => IAPController.Instance.InitiatePurchase(gameProductId, TargetBuilding);

    /// <summary>Called after a successful purchase. Shows the product that was bought. The task ends when the player has closed the popup.</summary>
    protected virtual Task ShowPurchasedProduct() =>
        PurchasePopups.ShowSuccess(GameData.StoreSettings.storeData.GetProductByID(gameProductId));
}
