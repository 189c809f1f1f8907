using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Buys for money. It starts a payment, keeps its receipt until the server has given a final answer, and so sees to it that
/// whoever has paid gets his goods, and gets them once.</summary>
public sealed class IAPController : Singleton<IAPController>
{
    const string PENDING_PREFS = "PendingPurchasesSave";
    const float LOADING_FALLBACK_SECONDS = 10, SecondsToNextTry = 20;

    /// <summary>The server knows nothing of such a payment.</summary>
    const int GoneStatus = 410;

    /// <summary>What was delivered late and is still to be shown.</summary>
    readonly Queue<ProductIAP> succesfulRestoredPurchases = [];

    readonly Queue<StoreProduct> deliveredMeanwhile = [];
    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    Dictionary<string, ProductIAP> pendingPurchases = [];

    /// <summary>Payments whose goods are being asked for, or have come: a service may deliver them again.</summary>
    readonly HashSet<string> taken = [];

    IPaymentService service = null!;
    bool hasStarted, isInitializing, isBuying, isRestoring, triesAgain;

    /// <summary>The payment service has told its prices.</summary>
    public bool hasSuccessfullyInitialized { get; private set; }

    public string Account => hasSuccessfullyInitialized ? service.Account : "";

    /// <summary>Whether the player has the money for it now; false while nobody can tell.</summary>
    public bool CanPay(string gameProductId) => hasSuccessfullyInitialized && Catalogue.GetProductStoreIdByGameId(gameProductId) is { Length: > 0 } id && service.CanPay(id);

    static StoreData Catalogue => Containers.Get<SettingsIAPStoreScriptable>().Data.storeData;

    static string UserId => SaveGameController.UserID;

    /// <summary>Begins whenever the player comes to his city. The game doesn't wait for it, and a service that answers late counts too.</summary>
    public void DoInitialize()
    {
        if (!hasStarted)
        {
            hasStarted = true;
            service = World.Slot<OutsideServices>().Payments;
            service.Delivered += Take;
            LoadPendingPurchases();
        }
        // the game may have begun anew before he saw them; after a visit they are announced already
        Send(new TriggerCancelQueuedUIPage(StorePages.ExternalPurchases));
        foreach (var _ in succesfulRestoredPurchases.Where(IsOwn))
            AnnounceRestoredPurchase();
        Initialize().Forget();
    }

    protected override void OnDestroyed()
    {
        if (hasStarted)
            service.Delivered -= Take;
        base.OnDestroyed();
    }

    async Task Initialize()
    {
        if (isInitializing)
            return;
        isInitializing = true;
        try
        {
            while (!await service.Start(GetProducts()))
                await Wait.Seconds(SecondsToNextTry);
        }
        finally
        {
            isInitializing = false;
        }
        if (IsDestroyed)
            return;
        hasSuccessfullyInitialized = true;
        StartRoutine("next day", AskAgainTomorrow());
        Send(new OnIAPInitializationSuccessful());
        await TryRestoringPendingPurchases();
    }

    /// <summary>There may be new money with the new day, and the player may still be there.</summary>
    IEnumerator AskAgainTomorrow()
    {
        yield return new WaitRealSeconds((float)(HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime()).TotalSeconds + 1);
        Initialize().Forget();
    }

    /// <summary>What is sold for money, and the products that only tell a full price.</summary>
    public static List<(string Id, ProductType Type)> GetProducts() =>
    [
        .. Catalogue.products.Where(static product => product.productCostType == CurrencyType.REAL_MONEY)
            .SelectMany(static product => new[] { product.pricing.storeProductId, product.pricing.storeFullPriceProductId }.OfType<string>().Where(static id => id.Length > 0).Select(id => (id, product.iapType))),
    ];

    public string GetStringProductPriceFromStore(string? storeProductId, string placeholder = "") => Find(storeProductId)?.localizedPriceString ?? placeholder;

    public decimal GetValueProductPriceFromStore(string? storeProductId) => Find(storeProductId)?.localizedPrice ?? 0;

    StoreProduct? Find(string? storeProductId) => hasSuccessfullyInitialized && storeProductId is { Length: > 0 } ? service.Find(storeProductId) : null;

    /// <summary>Lets the player pay, and fetches what he has paid for. One purchase at a time: a second tap is none.</summary>
    /// <param name="building">For what belongs to one building.</param>
    public async Task<PurchaseResult> InitiatePurchase(string gameProductId, BuildingPurchaseParameters? building = null)
    {
        if (isBuying)
            return new(PurchaseEnd.Left);
        if (!hasSuccessfullyInitialized || Catalogue.GetProductByID(gameProductId) is not { pricing.storeProductId: { Length: > 0 } storeProductId } product)
        {
            Log.Error($"There is no payment for {gameProductId}");
            return new(PurchaseEnd.Failed);
        }
        isBuying = true;
        try
        {
            var payment = await Pay(storeProductId, product, building);
            Send(new OnBoughtIAP(payment.End == PaymentEnd.Paid, storeProductId, gameProductId, payment.Product));
            if (payment is not { End: PaymentEnd.Paid, Product: { } paid })
                return new(payment.End switch
                {
                    PaymentEnd.Cancelled => PurchaseEnd.Left,
                    PaymentEnd.Open => PurchaseEnd.Follows,
                    _ => PurchaseEnd.Failed,
                }, Reason: payment.Reason);
            if (!taken.Add(paid.transactionID!) || RegisterPendingPurchase(paid, gameProductId, building) is not { } kept)
                return new(PurchaseEnd.Follows, paid);
            var answer = await Fetch(kept, hasLoading: true);
            if (answer is not { isSuccess: true })
                return new(pendingPurchases.ContainsKey(kept.transactionID) ? PurchaseEnd.Follows : PurchaseEnd.Failed, paid);
            Send(new OnBoughtAnyPurchaseCompleted(paid, product, answer.Result!.rewardsData));
            return new(PurchaseEnd.Bought, paid, answer.Result);
        }
        finally
        {
            isBuying = false;
            while (deliveredMeanwhile.TryDequeue(out var delivered))
                Take(delivered);
        }
    }

    async Task<Payment> Pay(string storeProductId, ProductData product, BuildingPurchaseParameters? building)
    {
        var hasLoading = HelperCore.IsFeatureEnabled(FeatureToggle.IAP_LOADING);
        if (hasLoading)
            HelperCore.StartLoading(LoadingScreenType.MINIMAL);
        var isUp = hasLoading;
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
            if (isUp)
                HelperCore.FinishLoading(LoadingScreenType.MINIMAL);
            isUp = false;
        }
    }

    /// <summary>None for a receipt that can't be read: the service delivers it again at the next start.</summary>
    ProductIAP? RegisterPendingPurchase(StoreProduct paid, string gameProductId, BuildingPurchaseParameters? building = null)
    {
        try
        {
            var kept = new ProductIAP
            {
                productID = paid.id,
                transactionID = paid.transactionID!,
                receipt = paid.receipt ?? "",
                userId = UserId,
                request = PlayerStoreData.GetStorePurchaseRequest(gameProductId, paid.receipt, building),
            };
            pendingPurchases[kept.transactionID] = kept;
            SavePendingPurchases();
            return kept;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>A payment for which no button waits: its goods are fetched at once.</summary>
    void Take(StoreProduct paid)
    {
        if (isBuying)
        {
            // it may be the very payment for which the button waits
            deliveredMeanwhile.Enqueue(paid);
            return;
        }
        if (string.IsNullOrWhiteSpace(paid.transactionID) || taken.Contains(paid.transactionID))
            return;
        if (!pendingPurchases.ContainsKey(paid.transactionID))
        {
            // what has left the catalogue since bears the same name in both
            var product = Catalogue.GetProductByStoreProductID(paid.id)?.gameProductId ?? paid.id;
            RegisterPendingPurchase(paid, product);
            Send(new OnBoughtIAP(successful: true, paid.id, product, paid));
        }
        TryRestoringPendingPurchases().Forget();
    }

    /// <summary>Asks the server for everything that is paid and hasn't come.</summary>
    public async Task TryRestoringPendingPurchases()
    {
        if (isRestoring)
        {
            TryAgainLater();
            return;
        }
        isRestoring = true;
        try
        {
            // more may be paid meanwhile, but each is asked for once
            HashSet<string> asked = [];
            while (pendingPurchases.Values.FirstOrDefault(kept => IsOwn(kept) && !taken.Contains(kept.transactionID) && asked.Add(kept.transactionID)) is { } kept)
            {
                if (Disturbs(kept))
                {
                    TryAgainLater();
                    continue;
                }
                taken.Add(kept.transactionID);
                if (await Fetch(kept, hasLoading: false) is not { isSuccess: true, Result: { } delivered })
                    continue;
                kept.rewards = delivered.rewardsData;
                succesfulRestoredPurchases.Enqueue(kept);
                AnnounceRestoredPurchase();
            }
        }
        finally
        {
            isRestoring = false;
        }
    }

    static void AnnounceRestoredPurchase() =>
        EventManager.InstanceOrNone?.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePages.ExternalPurchases, canAccumulate: true, ignoreTutorial: false));

    /// <summary>A box opens wherever the player is, and in an auction the others would go on bidding behind it.</summary>
    bool Disturbs(ProductIAP kept) => Catalogue.GetProductByID(kept.request.gameProductId) is { HasMysteryBox: true } && Array.Exists(pauses, static pause => pause.IsOn);

    void TryAgainLater()
    {
        if (triesAgain)
            return;
        triesAgain = true;
        CallLater(SecondsToNextTry, () =>
        {
            triesAgain = false;
            TryRestoringPendingPurchases().Forget();
        });
    }

    /// <summary>What was delivered late, one after another; none when all of it was shown.</summary>
    public ProductIAP? TakeRestoredPurchase()
    {
        while (succesfulRestoredPurchases.TryDequeue(out var purchase))
            if (IsOwn(purchase))
                return purchase;
        return null;
    }

    /// <summary>Somebody else may have signed in since it was paid.</summary>
    static bool IsOwn(ProductIAP kept) => kept.userId == UserId;

    /// <summary>Without a final answer the receipt stays, and is shown again later.</summary>
    async Task<WebResult<GameResponseBase>?> Fetch(ProductIAP kept, bool hasLoading)
    {
        WebResult<GameResponseBase>? answer = null;
        try
        {
            answer = await Containers.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(kept.request, canFail: true, hasLoading);
        }
        finally
        {
            if (answer is { isSuccess: true } or { response.responseCode: GoneStatus })
            {
                pendingPurchases.Remove(kept.transactionID);
                if (!answer.isSuccess)
                    VtrLogger.LogException($"The server doesn't know the payment {kept.transactionID} of {kept.productID}");
            }
            else
            {
                kept.retryCount++;
                taken.Remove(kept.transactionID);
                TryAgainLater();
            }
            SavePendingPurchases();
        }
        if (answer is { isSuccess: true, Result: { } delivered })
            Send(new OnPurchaseDelivered(kept.request.gameProductId, delivered));
        return answer;
    }

    void LoadPendingPurchases()
    {
        try
        {
            pendingPurchases = GameJson.Read<Dictionary<string, ProductIAP>>(PlayerPrefs.GetString(PENDING_PREFS, "{}")) ?? [];
        }
        catch (JsonException failure)
        {
            // the payment service still knows what was never fetched
            Log.Exception(failure, PENDING_PREFS);
        }
    }

    void SavePendingPurchases()
    {
        PlayerPrefs.SetString(PENDING_PREFS, GameJson.Write(pendingPurchases));
        PlayerPrefs.Save();
    }
}
