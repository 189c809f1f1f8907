namespace Vantor.UI;

/// <summary>A button that sells one product for real money.</summary>
public class IAPButton : ButtonUIBase
{
    public Text text = null!;
    public string gameProductId = "";

    readonly Listeners listeners = new();
    Action<PurchaseResult>? onBuySuccessCallback;
    string virtualTransactionExtraInfo = "";
    string? label;

    readonly SingleTaskRunner purchase = new(), payment = new();

    /// <summary>True from the start of a purchase until the player has closed the popup that shows its result.</summary>
    public bool IsBuying => purchase.IsBusy;

    /// <summary>The building for which the product is bought, or null if it doesn't belong to a building.</summary>
    protected virtual BuildingPurchaseParameters? TargetBuilding => null;

    protected override void OnCreated() => listeners
        .Add<OnIAPInitializationSuccessful>(_ => ShowPrice())
        .Add<OnPurchaseDelivered>(delivered =>
        {
            // reports the purchase as successful if the server delivers the product after the payment has ended
            if (delivered.gameProductId == gameProductId && !payment.IsBusy && Object.IsActiveInHierarchy)
                onBuySuccessCallback?.Invoke(new(PurchaseOutcome.Bought, Response: delivered.answer));
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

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

        var price = IAPController.Instance.GetStringProductPriceFromStore(GameData.StoreSettings.storeData
            .GetProductStoreIdByGameId(gameProductId));
        text.Content = label is { Length: > 0 } ? $"{label} {price}" : price;
    }

    public override void OnClick()
    {
        base.OnClick();
        purchase.RunUnlessBusy(BuyIAP).Forget();
    }

    async Task BuyIAP()
    {
        if (virtualTransactionExtraInfo.Length > 0)
            Send(new TriggerVirtualTransactionExtraInfo(virtualTransactionExtraInfo));
        var result = (await payment.RunUnlessBusy(StartPurchase))!;
        if (!result.IsBought)
        {
            if (virtualTransactionExtraInfo.Length > 0)
                Send(new TriggerVirtualTransactionExtraInfo(""));
            await PurchasePopups.ShowError(result);
            return;
        }

        await ShowPurchasedProduct();
        onBuySuccessCallback?.Invoke(result);
    }

    protected virtual Task<PurchaseResult> StartPurchase() => IAPController.Instance.InitiatePurchase(gameProductId, TargetBuilding);

    /// <summary>Shows the product that was bought. The task ends when the player has closed the popup.</summary>
    protected virtual Task ShowPurchasedProduct() =>
        PurchasePopups.ShowSuccess(GameData.StoreSettings.storeData.GetProductByID(gameProductId));
}
