using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Calculates how much each request to the server changes the player's balances, and reports it as one transaction.</summary>
public class VirtualTransactionManager : Component
{
    /// <summary>Requests that aren't reported as transactions. Most of them only read data. A payment with real money is reported with the next request, which
    /// delivers the bought goods.</summary>
    public static readonly string[] BLACKLISTED_ACTIONS =
    [
        "GetConfigsForClient", "GetGallery", "GetOthersGallery", "GetRepairShopInfo",
        "GetFleaMarketFair", "GetPawnshopInfo", "GetDismantleInfo", "GetCollegeInfo",
        "GetCleaningInfo", "GetCollectionInfo", "GetRankingGlobal", "GetCatalogInfo", "GetMarketNegotiations", "GetPlayerHaulShop", "GetAssembleInfo",
        "GetDailyRewardsInfo", "GetPlayerDumpster", "GetPlayerHouse", "store/payments", "store/pay",
    ];

    static readonly CurrencyType[] reportedCurrencies =
        [CurrencyType.SC, CurrencyType.HC, CurrencyType.SOCIAL_COIN, CurrencyType.POWER_UP_KICK,
            CurrencyType.POWER_UP_CALCULATOR, CurrencyType.POWER_UP_WALLET];

    static readonly VirtualOfferProperties noProperties = new(actionId: "", adLocation: "", IAPId: "");

    readonly Listeners listeners = new();

    /// <summary>The player's last known balances. New balances are compared with them.</summary>
    readonly Dictionary<CurrencyType, long> balances = [];

    /// <summary>The changes of the balances since the last transaction.</summary>
    readonly Dictionary<CurrencyType, long> currentChanges = [];

    /// <summary>Changes of the balances that the game applied in advance, before it sent the request that causes them.</summary>
    readonly Dictionary<CurrencyType, long> changesBeforeRequest = [];

    /// <summary>The properties of the transaction that is in progress, and of the last one that was reported.</summary>
    VirtualOfferProperties currentProperties = noProperties, lastProperties = noProperties;

    /// <summary>Added to the name of the next request, to tell apart requests with the same name.</summary>
    string actionSuffix = "";
    bool isInitialized;

    /// <summary>The frame in which the game has applied changes of the balances that it had delayed. Null if there are none to report.</summary>
    long? delayedChangesStep;

    protected override void OnEnabled() => listeners
        .Add<WillUpdateWallet>(update => AddWalletChanges(update.newWallet))
        .Add<WillUpdateStatus>(update => AddBalanceChange(CurrencyType.EXPERIENCE, GetTotalExperience(update.newStatus)))
        .Add<WillUpdateSeasonPass>(WillUpdateSeasonPass)
        .Add<OnWebRequestCompleted>(OnWebRequestCompleted)
        .Add<OnCheckAndUpdateFinished>(_ => delayedChangesStep = World.Time.StepCount)
        .Add<OnShowAdEnd>(OnShowAdEnd)
        .Add<OnBoughtIAP>(OnBoughtIAP)
        .Add<TriggerVirtualTransactionExtraInfo>(info => actionSuffix = info.suffix)
        .Add<TriggerUpdateVirtualTransactionChanges>(ForceUpdateChanges);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Stores the player's current balances, with which later balances are compared.</summary>
    public void DoInitialization()
    {
        isInitialized = true;
        balances.Clear();
        foreach (var (currency, value) in GetBalances(GameData.Wallet))
            balances[currency] = value;

        // these two aren't part of the wallet
        balances[CurrencyType.EXPERIENCE] = GetTotalExperience(GameData.PlayerStatus);
        balances[CurrencyType.SEASONPOINTS] = GameData.Player.playerSeasonPass.points;
        ResetTransaction();
    }

    void ResetTransaction()
    {
        currentChanges.Clear();
        changesBeforeRequest.Clear();
        ForgetAdAndPurchase();
        actionSuffix = "";
    }

    protected override void OnStep()
    {
        var isPlayerLoaded = SaveGameController.UserID.Length > 0;
        if (isPlayerLoaded && !isInitialized)
            DoInitialization();

        // reports delayed changes one frame later, so that the report contains all of them
        if (delayedChangesStep is { } changesStep && changesStep != World.Time.StepCount)
            ReportDelayedChanges();
    }

    /// <summary>Reports changes that the last request has caused, but that the game has applied only after a delay.</summary>
    void ReportDelayedChanges()
    {
        delayedChangesStep = null;
        var hasLastRequest = lastProperties.actionId.Length > 0;
        if (hasLastRequest)
            FinishAndReset(lastProperties);
    }

    // --- balance changes

    /// <summary>Returns the player's balances of the reported currencies and of all materials.</summary>
    static List<(CurrencyType Currency, long Value)> GetBalances(PlayerWalletData wallet)
    {
        var walletBalances = new List<(CurrencyType, long)>();
        foreach (var currency in reportedCurrencies)
            walletBalances.Add((currency, wallet.GetAmountCurrency(currency)));
        foreach (var material in wallet.materialsWallet.materialsData)
            walletBalances.Add((material.currencyType, material.value));
        return walletBalances;
    }

    static long GetTotalExperience(PlayerStatusData status) => GameData.Get<SettingsPlayerLevelScriptable>().Data.GetTotalExperience(status);

    /// <summary>Stores a new balance, and adds its difference from the last one to the current transaction.</summary>
    void AddBalanceChange(CurrencyType currency, long newBalance)
    {
        if (!isInitialized)
            return;

        var change = newBalance - balances.GetValueOrDefault(currency);
        AddTo(currentChanges, currency, change);
        balances[currency] = newBalance;
    }

    static void AddTo(Dictionary<CurrencyType, long> amounts, CurrencyType currency, long change) =>
        amounts[currency] = amounts.GetValueOrDefault(currency) + change;

    /// <summary>Adds the differences between the new wallet and the last known balances to the current transaction.</summary>
    void AddWalletChanges(PlayerWalletData wallet)
    {
        foreach (var (currency, value) in GetBalances(wallet))
            AddBalanceChange(currency, value);

        AddEnergyChange(wallet.energy);
    }

    /// <summary>
    /// Adds the change of the player's energy to the current transaction. Compares with the current wallet instead of a stored balance, because energy also
    /// recharges without a request.
    /// </summary>
    void AddEnergyChange(long newEnergy)
    {
        if (!isInitialized)
            return;

        var energyBeforeRequest = GameData.Wallet.energy;
        AddTo(currentChanges, CurrencyType.ENERGY, newEnergy - energyBeforeRequest);
    }

    /// <summary>Adds earned season points to the current transaction.</summary>
    void WillUpdateSeasonPass(WillUpdateSeasonPass update)
    {
        var newPoints = update.newSeasonPass.points;
        var hasEarnedPoints = newPoints > balances.GetValueOrDefault(CurrencyType.SEASONPOINTS);
        if (hasEarnedPoints)
        {
            AddBalanceChange(CurrencyType.SEASONPOINTS, newPoints);
            return;
        }

        // the points are reset to 0 at the start of a season, which isn't a transaction
        balances[CurrencyType.SEASONPOINTS] = newPoints;
    }

    /// <summary>
    /// Stores balance changes that the game has already applied to the wallet, so that they aren't counted again when the server's response arrives.
    /// </summary>
    void ForceUpdateChanges(TriggerUpdateVirtualTransactionChanges update)
    {
        foreach (var (currency, change) in update.changes)
        {
            AddTo(changesBeforeRequest, currency, change);
            AddTo(balances, currency, change);
        }
    }

    void OnShowAdEnd(OnShowAdEnd ad)
    {
        var hasReward = ad.adType == AdType.VIDEO && ad.isWatchedUntilEnd;
        if (hasReward)
            currentProperties.adLocation = ad.adLocation;
    }

    void OnBoughtIAP(OnBoughtIAP purchase)
    {
        if (purchase.successful && purchase.product is not null)
            currentProperties.IAPId = purchase.product.id;
    }

    // --- reports

    /// <summary>Reports how a request has changed the player's balances. The changes have arrived with its response.</summary>
    void OnWebRequestCompleted(OnWebRequestCompleted request)
    {
        if (!request.isSuccess)
        {
            // an ad or purchase that belongs to this request must not be reported with the next one
            ForgetAdAndPurchase();
            return;
        }

        var isReported = !BLACKLISTED_ACTIONS.Contains(request.action);
        if (isReported)
            ReportRequest(request.action);
        else
        {
            // an ad or purchase is kept, because it is reported with the next request
            currentChanges.Clear();
        }
    }

    void ForgetAdAndPurchase() => currentProperties = noProperties;

    void ReportRequest(string action)
    {
        currentProperties.actionId = action + HelperConvertAndFormat.CapitalizeFirstLetter(actionSuffix);

        // ReportDelayedChanges uses these properties again, because delayed changes belong to the same request
        lastProperties = currentProperties;
        FinishAndReset(currentProperties);
    }

    /// <summary>Reports the transaction, unless it has changed nothing, and begins the next one.</summary>
    void FinishAndReset(VirtualOfferProperties properties)
    {
        foreach (var (currency, change) in changesBeforeRequest)
            AddTo(currentChanges, currency, change);

        var hasAdOrPurchase = properties.adLocation.Length > 0 || properties.IAPId.Length > 0;
        var haveBalancesChanged = currentChanges.Values.Any(static change => change != 0);
        if (hasAdOrPurchase || haveBalancesChanged)
            FinishTransaction(properties);
        ResetTransaction();
    }

    /// <summary>Reports what the player has paid and received in the transaction.</summary>
    void FinishTransaction(VirtualOfferProperties properties)
    {
        List<(string Currency, long Amount)> rewards = [], costs = [];
        foreach (var (currency, change) in currentChanges)
            if (change > 0)
                rewards.Add((currency.ToString(), change));
            else if (change < 0)
                costs.Add((currency.ToString(), -change));

        var type = GetPurchaseType(properties, hasCosts: costs.Count > 0);
        var record = KdVirtualPurchase.GetAnalytics(type, properties.actionId, properties.adLocation, properties.IAPId, costs, rewards);
        Send(new TriggerAnalytics(AnalyticsScope.ALWAYS_SEND, record));
    }

    static VirtualPurchaseType GetPurchaseType(VirtualOfferProperties properties, bool hasCosts)
    {
        if (properties.IAPId.Length > 0)
            return VirtualPurchaseType.IAP;
        if (properties.adLocation.Length > 0)
            return VirtualPurchaseType.REWARDED_AD;
        return hasCosts ? VirtualPurchaseType.IN_GAME_CURRENCY : VirtualPurchaseType.IN_GAME_ACTION;
    }

    /// <summary>The request, ad or purchase that led to the transaction.</summary>
    record struct VirtualOfferProperties(string actionId, string adLocation, string IAPId);
}
