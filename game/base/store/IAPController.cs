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

    readonly Queue<StoreProduct> deliveredDuringPurchase = [];
    Dictionary<string, ProductIAP> pendingPurchases = [];

    /// <summary>The transaction IDs of payments whose goods were already requested. The payment service may report such a payment again.</summary>
    readonly HashSet<string> requestedPayments = [];

    IPaymentService service = null!;
    bool hasStarted, isInitializing, isBuying, isRestoring, isRetryScheduled;

    /// <summary>True once the payment service has sent its prices.</summary>
    public bool hasSuccessfullyInitialized { get; private set; }

    public string AccountBalanceText => hasSuccessfullyInitialized ? service.AccountBalanceText : "";

    /// <summary>Returns whether the player's account has enough money for a product. False also while the payment service isn't ready.</summary>
    public bool CanAfford(string gameProductId) =>
        hasSuccessfullyInitialized && Catalog.GetProductStoreIdByGameId(gameProductId) is { Length: > 0 } id && service.CanAfford(id);

    static StoreData Catalog => GameData.StoreSettings.storeData;

    static string UserId => SaveGameController.UserID;

    /// <summary>Connects to the payment service, and tries again until the service answers. Called when the city's scene has been loaded.</summary>
    public void DoInitialize()
    {
        if (!hasStarted)
        {
            hasStarted = true;
            service = World.GetSingleton<PlatformServices>().Payments;
            service.PaymentReceived += HandleDelivery;
            LoadPendingPurchases();
        }

        // the game may have restarted before the player saw the announcement of restored purchases, so cancel it and announce these purchases again
        Send(new TriggerCancelQueuedUIPage(StorePageNames.ExternalPurchases));
        foreach (var _ in succesfulRestoredPurchases.Where(IsFromCurrentPlayer))
            AnnounceRestoredPurchase();
        Initialize().Forget();
    }

    protected override void OnDestroyed()
    {
        if (hasStarted)
            service.PaymentReceived -= HandleDelivery;
        base.OnDestroyed();
    }

    async Task Initialize()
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
        StartRoutine("next day", RetryAfterDailyReset());
        Send(new OnIAPInitializationSuccessful());
        await TryRestoringPendingPurchases();
    }

    /// <summary>Loads the balance of the player's payment account again after the daily reset, because the account may then contain new money.</summary>
    IEnumerator RetryAfterDailyReset()
    {
        yield return HelperCore.DateTimeEvent(HelperCore.GetCurrentDailyResetDate().AddSeconds(1), null);
        Initialize().Forget();
    }

    /// <summary>
    /// Returns the store IDs of all products that are sold for real money. A discounted product has a second ID, which provides its price without the discount.
    /// </summary>
    public static List<(string Id, ProductType Type)> GetProducts() =>
    [
        .. Catalog.products.Where(static product => product.productCostType == CurrencyType.REAL_MONEY)
            .SelectMany(static product => new[] { product.pricing.storeProductId, product.pricing.storeFullPriceProductId }.OfType<string>()
                .Where(static id => id.Length > 0).Select(id => (id, product.iapType))),
    ];

    public string GetStringProductPriceFromStore(string? storeProductId, string placeholder = "") =>
        FindStoreProduct(storeProductId)?.localizedPriceString ?? placeholder;

    public decimal GetValueProductPriceFromStore(string? storeProductId) => FindStoreProduct(storeProductId)?.localizedPrice ?? 0;

    StoreProduct? FindStoreProduct(string? storeProductId) =>
        hasSuccessfullyInitialized && storeProductId is { Length: > 0 } ? service.FindProduct(storeProductId) : null;

    /// <summary>Starts a payment and requests the goods from the server. Only one purchase runs at a time; a second tap is ignored.</summary>
    /// <param name="building">The building for which the product is bought, or null.</param>
    public async Task<PurchaseResult> InitiatePurchase(string gameProductId, BuildingPurchaseParameters? building = null)
    {
        if (isBuying)
            return new(PurchaseOutcome.Cancelled);

        if (!hasSuccessfullyInitialized || Catalog.GetProductByID(gameProductId) is not { pricing.storeProductId: { Length: > 0 } storeProductId } product)
        {
            Log.Error($"There is no payment for {gameProductId}");
            return new(PurchaseOutcome.Failed);
        }

        isBuying = true;
        try
        {
            var result = await StartPayment(storeProductId, product, building);
            Send(new OnBoughtIAP(result.Outcome == PaymentOutcome.Paid, storeProductId, gameProductId, result.Product));
            if (result is not { Outcome: PaymentOutcome.Paid, Product: { } payment })
                return new(result.Outcome switch
                {
                    PaymentOutcome.Cancelled => PurchaseOutcome.Cancelled,
                    PaymentOutcome.Unknown => PurchaseOutcome.DeliveredLater,
                    _ => PurchaseOutcome.Failed,
                }, ErrorText: result.FailureMessage);
            if (!requestedPayments.Add(payment.transactionID!) || RegisterPendingPurchase(payment, gameProductId, building) is not { } pending)
                return new(PurchaseOutcome.DeliveredLater, payment);

            var answer = await RequestGoods(pending, hasLoading: true);
            if (answer is not { isSuccess: true })
                return new(pendingPurchases.ContainsKey(pending.transactionID) ? PurchaseOutcome.DeliveredLater : PurchaseOutcome.Failed, payment);

            Send(new OnBoughtAnyPurchaseCompleted(payment, product, answer.Result!.rewardsData));
            return new(PurchaseOutcome.Bought, payment, answer.Result);
        }
        finally
        {
            isBuying = false;
            while (deliveredDuringPurchase.TryDequeue(out var delivered))
                HandleDelivery(delivered);
        }
    }

    async Task<PaymentResult> StartPayment(string storeProductId, ProductData product, BuildingPurchaseParameters? building)
    {
        var hasLoading = HelperCore.IsFeatureEnabled(FeatureToggle.IAP_LOADING);
        if (hasLoading)
            HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        var isLoadingShown = hasLoading;
        CallLater(LOADING_FALLBACK_SECONDS, FinishLoading);
        try
        {
            return await service.Pay(storeProductId, product, building);
        }
        finally
        {
            FinishLoading();
        }

        void FinishLoading()
        {
            if (isLoadingShown)
                HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
            isLoadingShown = false;
        }
    }

    /// <summary>
    /// Saves a payment until its goods are delivered. Returns null if its receipt can't be read; the service then reports the payment again at the next start.
    /// </summary>
    ProductIAP? RegisterPendingPurchase(StoreProduct payment, string gameProductId, BuildingPurchaseParameters? building = null)
    {
        try
        {
            var pending = new ProductIAP
            {
                productID = payment.id,
                transactionID = payment.transactionID!,
                receipt = payment.receipt ?? "",
                userId = UserId,
                request = PlayerStoreData.GetStorePurchaseRequest(gameProductId, payment.receipt, building),
            };
            pendingPurchases[pending.transactionID] = pending;
            SavePendingPurchases();
            return pending;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>
    /// Requests the purchased goods from the game server when the payment service reports a payment, for example one from before a restart of the game.
    /// </summary>
    void HandleDelivery(StoreProduct payment)
    {
        if (isBuying)
        {
            // InitiatePurchase is still running and may handle this payment itself, so check the payment again afterwards
            deliveredDuringPurchase.Enqueue(payment);
            return;
        }

        if (string.IsNullOrWhiteSpace(payment.transactionID) || requestedPayments.Contains(payment.transactionID))
            return;

        if (!pendingPurchases.ContainsKey(payment.transactionID))
        {
            // a product that is no longer in the catalog uses its store ID as its game ID
            var product = Catalog.GetProductByStoreProductID(payment.id)?.gameProductId ?? payment.id;
            RegisterPendingPurchase(payment, product);
            Send(new OnBoughtIAP(successful: true, payment.id, product, payment));
        }

        TryRestoringPendingPurchases().Forget();
    }

    /// <summary>Requests the goods of all payments that are paid but not delivered.</summary>
    public async Task TryRestoringPendingPurchases()
    {
        if (isRestoring)
        {
            ScheduleRetry();
            return;
        }

        isRestoring = true;
        try
        {
            // new payments can arrive during the loop, so this set makes sure that each one is requested only once
            HashSet<string> asked = [];
            while (pendingPurchases.Values.FirstOrDefault(pending => IsFromCurrentPlayer(pending)
                && !requestedPayments.Contains(pending.transactionID) && asked.Add(pending.transactionID)) is { } pending)
            {
                if (MustDeliveryWait(pending))
                {
                    ScheduleRetry();
                    continue;
                }

                requestedPayments.Add(pending.transactionID);
                var result = await RequestGoods(pending, hasLoading: false);
                if (result is null || !result.TryGetResponse(out var delivered))
                    continue;
                pending.rewards = delivered.rewardsData;
                succesfulRestoredPurchases.Enqueue(pending);
                AnnounceRestoredPurchase();
            }
        }
        finally
        {
            isRestoring = false;
        }
    }

    static void AnnounceRestoredPurchase() =>
        EventManager.InstanceOrNull
            ?.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePageNames.ExternalPurchases, canAccumulate: true, ignoreTutorial: false));

    /// <summary>
    /// Returns whether a delivery must wait, because a delivered mystery box would open over the current page, for example during an auction.
    /// </summary>
    bool MustDeliveryWait(ProductIAP pending) =>
        Catalog.GetProductByID(pending.request.gameProductId) is { HasMysteryBox: true } && IPopupBlocker.IsAnyActive;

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
        WebResult<GameResponseBase>? answer = null;
        try
        {
            answer = await GameData.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(pending.request, canFail: true, hasLoading);
        }
        finally
        {
            if (answer is { isSuccess: true } or { response.responseCode: UnknownPaymentStatus })
            {
                pendingPurchases.Remove(pending.transactionID);
                if (!answer.isSuccess)
                    VtrLogger.LogException($"The server doesn't know the payment {pending.transactionID} of {pending.productID}");
            }
            else
            {
                pending.retryCount++;
                requestedPayments.Remove(pending.transactionID);
                ScheduleRetry();
            }

            SavePendingPurchases();
        }

        if (answer.TryGetResponse(out var delivered))
            Send(new OnPurchaseDelivered(pending.request.gameProductId, delivered));
        return answer;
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
