using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>
/// Sells products for real money. Starts payments and keeps each receipt until the server has given a final answer, so that every paid product is delivered
/// exactly once.
/// </summary>
public sealed class IAPController : Singleton<IAPController>
{
    const string PENDING_PREFS = "PendingPurchasesSave";
    const float LOADING_FALLBACK_SECONDS = 10, RetryDelaySeconds = 20;

    /// <summary>The HTTP status for a payment that the server doesn't know.</summary>
    const int UnknownPaymentStatus = 410;

    /// <summary>Purchases that were delivered late and haven't been shown to the player yet.</summary>
    readonly Queue<ProductIAP> succesfulRestoredPurchases = [];

    /// <summary>Payments that the payment service has reported while a purchase was in progress. They are handled when it has ended.</summary>
    readonly Queue<StoreProduct> paymentsReportedDuringPurchase = [];

    /// <summary>The payments whose goods haven't been delivered, by transaction ID. They are saved on this device.</summary>
    Dictionary<string, ProductIAP> pendingPurchases = [];

    /// <summary>The payments whose goods must not be requested again. The payment service may report such a payment a second time.</summary>
    readonly HashSet<string> requestedTransactionIds = [];

    IPaymentService service = null!;
    bool hasStarted, isInitializing, isRetryScheduled;

    /// <summary>True while the player pays for a product and its goods are requested for the first time.</summary>
    bool isBuying;

    /// <summary>True while the goods of earlier payments are requested.</summary>
    bool isRestoring;

    /// <summary>True once the payment service has sent its prices.</summary>
    public bool hasSuccessfullyInitialized { get; private set; }

    /// <summary>The money on the player's payment account, or an empty text while the payment service isn't ready.</summary>
    public string AccountBalanceText => hasSuccessfullyInitialized ? service.AccountBalanceText : "";

    /// <summary>Returns whether the player's account has enough money for a product. False also while the payment service isn't ready.</summary>
    public bool CanAfford(string gameProductId)
    {
        var storeProductId = Catalog.GetProductStoreIdByGameId(gameProductId);
        return hasSuccessfullyInitialized && !string.IsNullOrEmpty(storeProductId) && service.CanAfford(storeProductId);
    }

    static StoreData Catalog => GameData.StoreSettings.storeData;

    static string UserId => SaveGameController.UserID;

    /// <summary>Loads the prices, and delivers what was paid earlier. Called whenever the city's scene has been loaded.</summary>
    public void DoInitialize()
    {
        if (!hasStarted)
            ConnectToPaymentService();

        // a restart of the game has removed the earlier announcements
        AnnounceUnseenPurchasesAgain();
        LoadPricesAndRestorePurchases().Forget();
    }

    void ConnectToPaymentService()
    {
        hasStarted = true;
        service = World.GetSingleton<PlatformServices>().Payments;
        service.PaymentReceived += HandleDelivery;
        LoadPendingPurchases();
    }

    /// <summary>Announces the restored purchases that the player hasn't seen yet.</summary>
    void AnnounceUnseenPurchasesAgain()
    {
        // without a restart of the game, the earlier announcements are still waiting
        Send(new TriggerCancelQueuedUIPage(StorePageNames.ExternalPurchases));
        foreach (var purchase in succesfulRestoredPurchases)
            if (IsFromCurrentPlayer(purchase))
                AnnounceRestoredPurchase();
    }

    protected override void OnDestroyed()
    {
        if (hasStarted)
            service.PaymentReceived -= HandleDelivery;
        base.OnDestroyed();
    }

    /// <summary>Loads the prices from the payment service. Then requests the goods of earlier payments that weren't delivered.</summary>
    async Task LoadPricesAndRestorePurchases()
    {
        if (isInitializing)
            return;

        isInitializing = true;
        try
        {
            while (!await service.LoadProducts(GetProducts()))
                await Wait.Seconds(RetryDelaySeconds);
        }
        finally
        {
            isInitializing = false;
        }

        if (IsDestroyed)
            return;

        hasSuccessfullyInitialized = true;
        StartRoutine(name: "next day", LoadAgainAfterDailyReset());
        Send(new OnIAPInitializationSuccessful());
        await TryRestoringPendingPurchases();
    }

    /// <summary>Loads the balance of the player's payment account again after the daily reset, because the account may then contain new money.</summary>
    IEnumerator LoadAgainAfterDailyReset()
    {
        var oneSecondAfterReset = HelperCore.GetCurrentDailyResetDate().AddSeconds(1);
        yield return HelperCore.DateTimeEvent(oneSecondAfterReset, callback: null);
        LoadPricesAndRestorePurchases().Forget();
    }

    /// <summary>
    /// Returns the store IDs of all products that are sold for real money. A discounted product has a second ID, which provides its price without the discount.
    /// </summary>
    public static List<(string Id, ProductType Type)> GetProducts()
    {
        var products = new List<(string Id, ProductType Type)>();
        foreach (var product in Catalog.products)
        {
            if (product.productCostType != CurrencyType.REAL_MONEY)
                continue;

            AddUnlessEmpty(product.pricing.storeProductId, product.iapType);
            AddUnlessEmpty(product.pricing.storeFullPriceProductId, product.iapType);
        }

        return products;

        void AddUnlessEmpty(string? id, ProductType type)
        {
            if (!string.IsNullOrEmpty(id))
                products.Add((id, type));
        }
    }

    /// <summary>Returns the price of a product with its currency, in the player's language.</summary>
    /// <param name="placeholder">The text that is returned while the payment service isn't ready, or if it doesn't know the product.</param>
    public string GetStringProductPriceFromStore(string? storeProductId, string placeholder = "") =>
        FindStoreProduct(storeProductId)?.localizedPriceString ?? placeholder;

    /// <summary>Returns the price of a product, or 0 if it isn't known.</summary>
    public decimal GetValueProductPriceFromStore(string? storeProductId) => FindStoreProduct(storeProductId)?.localizedPrice ?? 0;

    StoreProduct? FindStoreProduct(string? storeProductId)
    {
        var canSearch = hasSuccessfullyInitialized && !string.IsNullOrEmpty(storeProductId);
        return canSearch ? service.FindProduct(storeProductId!) : null;
    }

    /// <summary>Starts a payment and requests the goods from the server. Only one purchase runs at a time; a second tap is ignored.</summary>
    /// <param name="building">The building for which the product is bought, or null.</param>
    public async Task<PurchaseResult> InitiatePurchase(string gameProductId, BuildingPurchaseParameters? building = null)
    {
        if (isBuying)
            return new(PurchaseOutcome.Cancelled);

        var product = Catalog.GetProductByID(gameProductId);
        var storeProductId = product?.pricing.storeProductId;
        if (!hasSuccessfullyInitialized || product is null || string.IsNullOrEmpty(storeProductId))
        {
            Log.Error($"There is no payment for {gameProductId}");
            return new(PurchaseOutcome.Failed);
        }

        isBuying = true;
        try
        {
            return await PayAndRequestGoods(product, storeProductId, building);
        }
        finally
        {
            isBuying = false;

            while (paymentsReportedDuringPurchase.TryDequeue(out var payment))
                HandleDelivery(payment);
        }
    }

    /// <summary>Lets the player pay, and then requests the goods from the game server.</summary>
    async Task<PurchaseResult> PayAndRequestGoods(ProductData product, string storeProductId, BuildingPurchaseParameters? building)
    {
        var (outcome, payment, failureMessage) = await StartPayment(storeProductId, product, building);
        var isPaid = outcome == PaymentOutcome.Paid;
        Send(new OnBoughtIAP(successful: isPaid, storeProductId, product.gameProductId, payment));
        if (!isPaid || payment is null)
            return new(GetOutcomeWithoutPayment(outcome), ErrorText: failureMessage);

        return await RequestGoodsOfNewPayment(payment, product, building);
    }

    /// <summary>Requests the goods of a payment that the player has just made. Goods that can't be requested now are delivered later.</summary>
    async Task<PurchaseResult> RequestGoodsOfNewPayment(StoreProduct payment, ProductData product, BuildingPurchaseParameters? building)
    {
        var deliveredLater = new PurchaseResult(PurchaseOutcome.DeliveredLater, payment);
        var isFirstRequest = requestedTransactionIds.Add(payment.transactionID!);
        if (!isFirstRequest)
            return deliveredLater;

        // null if the receipt can't be read
        var pending = RegisterPendingPurchase(payment, product.gameProductId, building);
        if (pending is null)
            return deliveredLater;

        var delivery = await RequestGoods(pending, hasLoading: true);
        if (delivery?.isSuccess == true)
        {
            Send(new OnBoughtAnyPurchaseCompleted(payment, product, delivery.Result!.rewardsData));
            return new(PurchaseOutcome.Bought, payment, delivery.Result);
        }

        return HasFinalAnswer(pending) ? new(PurchaseOutcome.Failed, payment) : deliveredLater;
    }

    /// <summary>Returns whether the server has delivered or refused the goods of a payment. Without such an answer, they are requested again.</summary>
    bool HasFinalAnswer(ProductIAP payment) => !pendingPurchases.ContainsKey(payment.transactionID);

    static PurchaseOutcome GetOutcomeWithoutPayment(PaymentOutcome outcome) => outcome switch
    {
        PaymentOutcome.Cancelled => PurchaseOutcome.Cancelled,
        PaymentOutcome.Unknown => PurchaseOutcome.DeliveredLater,
        _ => PurchaseOutcome.Failed,
    };

    /// <summary>Lets the player pay for a product. Shows the loading screen until the payment service answers, but at most for ten seconds.</summary>
    async Task<PaymentResult> StartPayment(string storeProductId, ProductData product, BuildingPurchaseParameters? building)
    {
        var isLoadingShown = HelperCore.IsFeatureEnabled(FeatureToggle.IAP_LOADING);
        if (isLoadingShown)
            HelperCore.StartLoading(LoadingScreenType.MINIMAL);

        // the loading screen disappears after this time, even if the payment takes longer
        CallLater(LOADING_FALLBACK_SECONDS, HideLoadingScreen);
        try
        {
            return await service.Pay(storeProductId, product, building);
        }
        finally
        {
            HideLoadingScreen();
        }

        void HideLoadingScreen()
        {
            if (!isLoadingShown)
                return;

            HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
            isLoadingShown = false;
        }
    }

    /// <summary>
    /// Saves a payment until its goods are delivered. Returns null if its receipt can't be read; the service then reports the payment again at the next start.
    /// </summary>
    ProductIAP? RegisterPendingPurchase(StoreProduct payment, string gameProductId, BuildingPurchaseParameters? building = null)
    {
        SendPurchaseRequest request;
        try
        {
            request = PlayerStoreData.GetStorePurchaseRequest(gameProductId, payment.receipt, building);
        }
        catch (FormatException)
        {
            // the receipt can't be read
            return null;
        }

        var pending = new ProductIAP
        {
            productID = payment.id,
            transactionID = payment.transactionID!,
            receipt = payment.receipt ?? "",
            userId = UserId,
            request = request,
        };
        pendingPurchases[pending.transactionID] = pending;
        SavePendingPurchases();
        return pending;
    }

    /// <summary>
    /// Called when the payment service reports a payment, for example one from before a restart of the game. Requests its goods from the game server.
    /// </summary>
    void HandleDelivery(StoreProduct payment)
    {
        if (isBuying)
        {
            // InitiatePurchase calls this method again when the current purchase has ended
            paymentsReportedDuringPurchase.Enqueue(payment);
            return;
        }

        var transactionId = payment.transactionID;
        if (string.IsNullOrWhiteSpace(transactionId) || requestedTransactionIds.Contains(transactionId))
            return;

        SaveIfUnknown(payment, transactionId);

        // requests the goods of all saved payments, including this one
        TryRestoringPendingPurchases().Forget();
    }

    /// <summary>If a payment isn't saved on this device yet, saves it, and reports that the player has paid. The goods must still be requested.</summary>
    void SaveIfUnknown(StoreProduct payment, string transactionId)
    {
        if (pendingPurchases.ContainsKey(transactionId))
            return;

        // a product that is no longer in the catalog uses its store ID as its game ID
        var gameProductId = Catalog.GetProductByStoreProductID(payment.id)?.gameProductId ?? payment.id;
        RegisterPendingPurchase(payment, gameProductId);
        Send(new OnBoughtIAP(successful: true, payment.id, gameProductId, payment));
    }

    /// <summary>Requests the goods of all payments that are paid but not delivered.</summary>
    public async Task TryRestoringPendingPurchases()
    {
        // don't request the same goods twice at the same time
        if (isRestoring)
        {
            ScheduleRetry();
            return;
        }

        isRestoring = true;
        try
        {
            // new payments can arrive during the loop, so this set makes sure that each one is requested only once
            HashSet<string> handledPayments = [];
            while (FindPendingPurchase(handledPayments) is { } pending)
            {
                handledPayments.Add(pending.transactionID);
                if (WouldInterruptPage(pending))
                    ScheduleRetry();
                else
                    await RestorePurchase(pending);
            }
        }
        finally
        {
            isRestoring = false;
        }
    }

    /// <summary>Returns a payment of the current player whose goods must still be requested, or null.</summary>
    ProductIAP? FindPendingPurchase(HashSet<string> handledPayments)
    {
        foreach (var pending in pendingPurchases.Values)
        {
            var transactionId = pending.transactionID;
            var isHandled = requestedTransactionIds.Contains(transactionId) || handledPayments.Contains(transactionId);
            if (!isHandled && IsFromCurrentPlayer(pending))
                return pending;
        }

        return null;
    }

    /// <summary>Requests the goods of an earlier payment. If the server delivers them, tells the player about it.</summary>
    async Task RestorePurchase(ProductIAP pending)
    {
        // the payment service may report this payment again, but its goods must not be requested twice
        requestedTransactionIds.Add(pending.transactionID);

        var result = await RequestGoods(pending, hasLoading: false);
        if (result is null || !result.TryGetResponse(out var response))
            return;

        // the announced popup takes the purchase from this queue
        pending.rewards = response.rewardsData;
        succesfulRestoredPurchases.Enqueue(pending);
        AnnounceRestoredPurchase();
    }

    /// <summary>Opens the page about a restored purchase as soon as the player has time for it.</summary>
    static void AnnounceRestoredPurchase()
    {
        var page = new TriggerQueuedUIPage(StorePageNames.ExternalPurchases, canAccumulate: true, ignoreTutorial: false);
        EventManager.InstanceOrNull?.QueueEventUntilThereIsListener(page);
    }

    /// <summary>
    /// Returns whether a delivery must wait, because a delivered mystery box would open over the current page, for example during an auction.
    /// </summary>
    bool WouldInterruptPage(ProductIAP pending) =>
        Catalog.GetProductByID(pending.request.gameProductId) is { HasMysteryBox: true } && IPopupBlocker.IsAnyActive;

    /// <summary>Tries again to restore the pending purchases in some seconds.</summary>
    void ScheduleRetry()
    {
        if (isRetryScheduled)
            return;

        isRetryScheduled = true;
        CallLater(RetryDelaySeconds, () =>
        {
            isRetryScheduled = false;
            TryRestoringPendingPurchases().Forget();
        });
    }

    /// <summary>Returns the next purchase that was delivered late and removes it from the queue, or null if there is none.</summary>
    public ProductIAP? TakeRestoredPurchase()
    {
        while (succesfulRestoredPurchases.TryDequeue(out var purchase))
            if (IsFromCurrentPlayer(purchase))
                return purchase;
        return null;
    }

    /// <summary>Returns whether the current player made the payment. Another player of this device may have made it.</summary>
    static bool IsFromCurrentPlayer(ProductIAP pending) => pending.userId == UserId;

    /// <summary>Asks the server for the goods of a payment. Without a final answer, the payment stays saved, and the request is repeated later.</summary>
    async Task<WebResult<GameResponseBase>?> RequestGoods(ProductIAP pending, bool hasLoading)
    {
        WebResult<GameResponseBase>? result = null;
        try
        {
            var store = GameData.Get<RuntimePlayerStoreScriptable>().Data;
            result = await store.PostPurchaseStoreItem(pending.request, canFail: true, hasLoading);
        }
        finally
        {
            // the result is null after an exception
            ForgetOrRetryLater(pending, result);
        }

        if (result.TryGetResponse(out var response))
            Send(new OnPurchaseDelivered(pending.request.gameProductId, response));
        return result;
    }

    /// <summary>Forgets a payment if the server has delivered its goods or doesn't know it. Otherwise prepares another request.</summary>
    /// <param name="result">The server's answer, or null if there was none.</param>
    void ForgetOrRetryLater(ProductIAP pending, WebResult<GameResponseBase>? result)
    {
        if (result?.isSuccess == true)
            pendingPurchases.Remove(pending.transactionID);
        else if (result?.response.responseCode == UnknownPaymentStatus)
        {
            pendingPurchases.Remove(pending.transactionID);
            VtrLogger.LogException($"The server doesn't know the payment {pending.transactionID} of {pending.productID}");
        }
        else
            RetryLater(pending);

        SavePendingPurchases();
    }

    void RetryLater(ProductIAP pending)
    {
        pending.retryCount++;
        requestedTransactionIds.Remove(pending.transactionID);
        ScheduleRetry();
    }

    void LoadPendingPurchases()
    {
        try
        {
            pendingPurchases = GameJson.Deserialize<Dictionary<string, ProductIAP>>(PlayerPrefs.GetString(PENDING_PREFS, "{}")) ?? [];
        }
        catch (JsonException failure)
        {
            // nothing is lost: the payment service reports undelivered payments again
            Log.Exception(failure, PENDING_PREFS);
        }
    }

    void SavePendingPurchases()
    {
        PlayerPrefs.SetString(PENDING_PREFS, GameJson.Serialize(pendingPurchases));
        PlayerPrefs.Save();
    }
}
