namespace Vantor.UI;

/// <summary>The base of pages that sell products. The player pays with an ad, with real money, or with a currency of the game.</summary>
public abstract class BaseStoreController : Component
{
    readonly Listeners adListeners = new();
    readonly SingleTaskRunner purchaseRunner = new();

    protected static PlayerStoreData Store => GameData.Get<RuntimePlayerStoreScriptable>().Data;

    protected static StoreData storeData => GameData.StoreSettings.storeData;

    /// <summary>Returns the products that the store's settings name, without those that are unknown or switched off.</summary>
    public static List<(ProductData Product, ProductVisualData Visuals)> FindEnabledProducts(List<ProductVisualData> productVisuals)
    {
        var enabledProducts = new List<(ProductData, ProductVisualData)>();
        foreach (var visuals in productVisuals)
        {
            var product = storeData.GetProductByID(visuals.gameProductId);
            if (product is { enabled: true })
                enabledProducts.Add((product, visuals));
        }

        return enabledProducts;
    }

    /// <summary>Returns the id of the store section that sells a currency, or an empty string if there is none.</summary>
    public static string GetStoreSection(CurrencyType currency) => GetStoreSession(currency);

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

    Task BuyProduct(ProductData product) => product.productCostType switch
    {
        CurrencyType.AD_WATCH => PayWithAd(product),
        CurrencyType.REAL_MONEY => PayWithMoney(product),
        _ => PayFromWallet(product),
    };

    /// <summary>Buys a product that is free or has a price in a currency of the game. If the player has too little, offers the missing currency.</summary>
    Task PayFromWallet(ProductData product)
    {
        if (!CheckHasResources(product))
        {
            OfferMissingCurrency(product);
            return Task.CompletedTask;
        }

        if (product.productCostType == CurrencyType.FREE)
            HelperCore.TriggerAudio(AudioList.STORE_FREE);
        if (!PurchasePopups.NeedsConfirmation(product))
            return DispatchStorePurchaseRequest(product);

        // returns without waiting for the player's answer, which starts the purchase later
        PurchasePopups.AskForConfirmation(product, onConfirmed: BuyConfirmedProduct);
        return Task.CompletedTask;

        void BuyConfirmedProduct() => purchaseRunner.RunUnlessBusy(() => DispatchStorePurchaseRequest(product)).Forget();
    }

    /// <summary>Opens a popup that sells the currency in which a product is paid.</summary>
    static void OfferMissingCurrency(ProductData product)
    {
        var cost = Currencies.CreateCost(product.productCostType, product.pricing.cost);
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", GetStoreSection(product.productCostType), costData: cost));
    }

    /// <summary>Returns whether the player has enough of the currency in which the product is paid.</summary>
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

    /// <summary>Shows an ad. If the player watches it until its end, the player gets the product.</summary>
    async Task PayWithAd(ProductData product)
    {
        var adLocation = product.gameProductId;

        // doesn't show an ad for which the server would give no reward
        if (!GameData.AdsState.CanWatchAd(adLocation))
            return;

        var isFree = BuyButtonStore.IsFreeToday(product);
        if (isFree)
            HelperCore.TriggerAudio(AudioList.STORE_FREE);

        var ad = await ShowOrSkipAd(adLocation, mustSkip: isFree);
        if (ad.isWatchedUntilEnd)
            await GiveProductAfterAd(product, ad);
    }

    Task GiveProductAfterAd(ProductData product, OnShowAdEnd ad)
    {
        var mustRequestProduct = GameData.AdsState.IsUsingStoreItemRewards(ad.adLocation);
        if (mustRequestProduct)
            return DispatchStorePurchaseRequest(product);

        // after all other ads, the server has already given the reward
        var hasReceivedReward = ad.rewardsResponse is not null;
        return hasReceivedReward
            ? PostPurchaseProcess(product, nativeProduct: null)
            : PurchasePopups.ShowError(new(PurchaseOutcome.Failed));
    }

    /// <summary>Shows an ad and returns how it ended. An ad that is skipped counts as watched until its end.</summary>
    Task<OnShowAdEnd> ShowOrSkipAd(string adLocation, bool mustSkip)
    {
        var adEnd = new TaskCompletionSource<OnShowAdEnd>();
        adListeners.RemoveAll();
        adListeners.Add<OnShowAdEnd>(ReturnAdEnd);
        Send(CreateAdRequest(adLocation, mustSkip));
        return adEnd.Task;

        void ReturnAdEnd(OnShowAdEnd ad)
        {
            // ignores ads that were started somewhere else
            if (ad.adLocation != adLocation)
                return;

            adListeners.RemoveAll();
            adEnd.TrySetResult(ad);
        }
    }

    /// <summary>Creates the event that shows or skips an ad. The server grants its reward, which can be a product of the store.</summary>
    static TriggerShowAd CreateAdRequest(string adLocation, bool mustSkip)
    {
        var isRewardStoreItem = GameData.AdsState.IsUsingStoreItemRewards(adLocation);
        return new(AdType.VIDEO, adLocation, useBackendAdControl: true, useStoreItemRewards: isRewardStoreItem, isFree: mustSkip);
    }

    protected override void OnDestroyed() => adListeners.RemoveAll();

    /// <summary>Buys a product from the server, which takes its price from the player's wallet.</summary>
    async Task DispatchStorePurchaseRequest(ProductData product)
    {
        var result = await Store.PostPurchaseStoreItem(product.gameProductId, receipt: null, canFail: true);
        if (!result.TryGetResponse(out var response))
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(result));
            return;
        }

        if (response.HasMysteryBox())
            ShowPaidGems(product);
        Send(new OnBoughtAnyPurchaseCompleted(nativeProduct: null, product, response.rewardsData));
        await PostPurchaseProcess(product, nativeProduct: null);
    }

    /// <summary>
    /// Takes the price of a mystery box from the balance on the screen. The server's new balance is shown only when the box has opened, because it already
    /// contains the gems that are in the box.
    /// </summary>
    static void ShowPaidGems(ProductData product)
    {
        if (product.productCostType != CurrencyType.HC)
            return;

        GameData.Wallet.Gems -= product.pricing.cost;
        Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    /// <summary>Called after each successful purchase.</summary>
    /// <param name="nativeProduct">null unless the product was paid with real money.</param>
    protected virtual Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct) => Task.CompletedTask;
}
