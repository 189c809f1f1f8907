namespace Vantor.UI;

/// <summary>The base of pages that sell products. The player pays with an ad, with real money, or with a currency of the game.</summary>
public abstract class BaseStoreController : Component
{
    readonly Listeners adListeners = new();
    readonly SingleTaskRunner purchaseRunner = new();

    protected static PlayerStoreData Store => GameData.Get<RuntimePlayerStoreScriptable>().Data;

    protected static StoreData storeData => GameData.StoreSettings.storeData;

    /// <summary>Returns the id of the store section that sells a currency, or an empty string if there is none.</summary>
    public static string GetStoreSession(CurrencyType currency) => currency switch
    {
        CurrencyType.SC => "SCGroup",
        CurrencyType.HC => "HCGroup",
        CurrencyType.ENERGY => "ENERGYGroup",
        CurrencyType.TOOL or CurrencyType.BRICK => "ResourcePackages",
        _ => "",
    };

    /// <summary>Starts a purchase. Further calls do nothing until it has ended.</summary>
    public void OnPressBuyProduct(ProductData product) => purchaseRunner.RunUnlessBusy(() => BuyProduct(product)).Forget();

    Task BuyProduct(ProductData product)
    {
        switch (product.productCostType)
        {
            case CurrencyType.AD_WATCH:
                return PayWithAd(product);
            case CurrencyType.REAL_MONEY:
                return PayWithMoney(product);
        }

        if (!CheckHasResources(product))
        {
            Send(new TriggerBuyMoreStore("", "", GetStoreSession(product.productCostType),
                costData: Currencies.CreateCost(product.productCostType, product.pricing.cost)));
            return Task.CompletedTask;
        }

        if (product.productCostType == CurrencyType.FREE)
            HelperCore.TriggerAudio(AudioList.STORE_FREE);
        if (!PurchasePopups.NeedsConfirmation(product))
            return DispatchStorePurchaseRequest(product);

        PurchasePopups.AskForConfirmation(product, () => purchaseRunner.RunUnlessBusy(() => DispatchStorePurchaseRequest(product)).Forget());
        return Task.CompletedTask;
    }

    public static bool CheckHasResources(ProductData product)
    {
        switch (product.productCostType)
        {
            case CurrencyType.FREE:
                return true;
            case CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY or CurrencyType.SOCIAL_COIN:
                return GameData.Wallet.CheckCost(Currencies.CreateCost(product.productCostType, product.pricing.cost));
            default:
                Log.Error($"Check for CurrencyType '{product.productCostType}' is not implemented.");
                return false;
        }
    }

    async Task PayWithMoney(ProductData product)
    {
        var result = await IAPController.Instance.InitiatePurchase(product.gameProductId);
        if (result.IsBought)
            await PostPurchaseProcess(product, result.Product);
        else
            await PurchasePopups.ShowError(result);
    }

    async Task PayWithAd(ProductData product)
    {
        var location = product.gameProductId;
        // doesn't show an ad for which the server would give no reward
        if (!GameData.AdsState.CanWatchAd(location))
            return;

        var isFree = product.isFirstAdDailyFree
            && GameData.AdsState.GetRewardedAdState(location)?.CountWatchedToday(GameTimeController.GetServerCurrentTime()) == 0;
        if (isFree)
            HelperCore.TriggerAudio(AudioList.STORE_FREE);
        if (await ShowAd(location, isFree) is not { isWatchedUntilEnd: true } watched)
            return;

        if (GameData.AdsState.IsUsingStoreItemRewards(location))
            await DispatchStorePurchaseRequest(product);
        else if (watched.rewardsResponse is not null)
            // sends no purchase to the server, because the server has already given the reward for the ad
            await PostPurchaseProcess(product, null);
        else
            await PurchasePopups.ShowError(new(PurchaseOutcome.Failed));
    }

    /// <summary>Shows an ad and returns how it ended.</summary>
    Task<OnShowAdEnd> ShowAd(string location, bool isFree)
    {
        var adEnded = new TaskCompletionSource<OnShowAdEnd>();
        adListeners.RemoveAll();
        adListeners.Add<OnShowAdEnd>(ad =>
        {
            if (ad.adLocation != location)
                return;
            adListeners.RemoveAll();
            adEnded.TrySetResult(ad);
        });
        Send(new TriggerShowAd(AdType.VIDEO, location, useBackendAdControl: true,
            useStoreItemRewards: GameData.AdsState.IsUsingStoreItemRewards(location), isFree: isFree));
        return adEnded.Task;
    }

    protected override void OnDestroyed() => adListeners.RemoveAll();

    async Task DispatchStorePurchaseRequest(ProductData product)
    {
        var answer = await Store.PostPurchaseStoreItem(product.gameProductId, null, canFail: true);
        if (!answer.isSuccess)
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(answer));
            return;
        }

        Send(new OnBoughtAnyPurchaseCompleted(null, product, answer.Result!.rewardsData));
        await PostPurchaseProcess(product, null);
    }

    /// <summary>Called after each successful purchase.</summary>
    /// <param name="nativeProduct">null unless the product was paid with real money.</param>
    protected virtual Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct) => Task.CompletedTask;
}
