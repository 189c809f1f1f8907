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

    readonly Listeners listeners = new();

    /// <summary>The player's last known balances. New balances are compared with them.</summary>
    readonly Dictionary<CurrencyType, long> balances = [];

    /// <summary>The changes of the balances since the last transaction.</summary>
    readonly Dictionary<CurrencyType, long> currentChanges = [];

    /// <summary>Changes of the balances that the game applied in advance, before it sent the request that causes them.</summary>
    readonly Dictionary<CurrencyType, long> earlyChanges = [];

    VirtualOfferProperties currentProperties = new("", "", ""), lastProperties = new("", "", "");
    string actionSuffix = "";
    bool isInitialized;
    long lateChangesStep = -1;

    protected override void OnEnabled() => listeners
        .Add<WillUpdateWallet>(e => AddWalletChanges(e.newWallet))
        .Add<WillUpdateStatus>(e => AddBalanceChange(CurrencyType.EXPERIENCE, GetTotalExperience(e.newStatus)))
        .Add<WillUpdateSeasonPass>(WillUpdateSeasonPass)
        .Add<OnWebRequestCompleted>(OnWebRequestCompleted)
        .Add<OnCheckAndUpdateFinished>(_ => lateChangesStep = World.Time.StepCount)
        .Add<OnShowAdEnd>(OnShowAdEnd)
        .Add<OnBoughtIAP>(OnBoughtIAP)
        .Add<TriggerVirtualTransactionExtraInfo>(e => actionSuffix = e.suffix)
        .Add<TriggerUpdateVirtualTransactionChanges>(ForceUpdateChanges);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Stores the player's current balances, with which later balances are compared.</summary>
    public void DoInitialization()
    {
        isInitialized = true;
        balances.Clear();
        foreach (var (currency, value) in GetBalances(GameData.Wallet))
            balances[currency] = value;
        balances[CurrencyType.EXPERIENCE] = GetTotalExperience(GameData.PlayerStatus);
        balances[CurrencyType.SEASONPOINTS] = GameData.Player.playerSeasonPass.points;
        currentChanges.Clear();
        earlyChanges.Clear();
        currentProperties = new("", "", "");
        actionSuffix = "";
    }

    protected override void OnStep()
    {
        // waits until the player's data is loaded, because all balances would otherwise be reported as earned
        if (!isInitialized && SaveGameController.UserID.Length > 0)
            DoInitialization();
        if (lateChangesStep < 0 || World.Time.StepCount == lateChangesStep)
            return;

        lateChangesStep = -1;
        if (lastProperties.actionId.Length > 0)
            FinishAndReset(lastProperties);
    }

    // --- balance changes

    static IEnumerable<(CurrencyType, long)> GetBalances(PlayerWalletData wallet) =>
        [.. reportedCurrencies.Select(currency => (currency, (long)wallet.GetAmountCurrency(currency))),
            .. wallet.materialsWallet.materialsData.Select(static material => (material.currencyType, (long)material.value))];

    static long GetTotalExperience(PlayerStatusData status) => GameData.Get<SettingsPlayerLevelScriptable>().Data.GetTotalExperience(status);

    void AddBalanceChange(CurrencyType currency, long value)
    {
        if (!isInitialized)
            return;
        currentChanges[currency] = currentChanges.GetValueOrDefault(currency) + value - balances.GetValueOrDefault(currency);
        balances[currency] = value;
    }

    void AddWalletChanges(PlayerWalletData wallet)
    {
        foreach (var (currency, value) in GetBalances(wallet))
            AddBalanceChange(currency, value);
        // uses the current energy as the previous balance, because the stored one may be out of date: energy also recharges without a request
        balances[CurrencyType.ENERGY] = GameData.Wallet.energy;
        AddBalanceChange(CurrencyType.ENERGY, wallet.energy);
    }

    /// <summary>Records a balance change when the player has earned season points, but not when the points are reset to 0 at the start of a season.</summary>
    void WillUpdateSeasonPass(WillUpdateSeasonPass update)
    {
        if (update.newSeasonPass.points > balances.GetValueOrDefault(CurrencyType.SEASONPOINTS))
            AddBalanceChange(CurrencyType.SEASONPOINTS, update.newSeasonPass.points);
        else
            balances[CurrencyType.SEASONPOINTS] = update.newSeasonPass.points;
    }

    /// <summary>
    /// Stores balance changes that the game has already applied to the wallet, so that they aren't counted again when the server's response arrives.
    /// </summary>
    void ForceUpdateChanges(TriggerUpdateVirtualTransactionChanges update)
    {
        foreach (var (currency, change) in update.changes)
        {
            earlyChanges[currency] = earlyChanges.GetValueOrDefault(currency) + change;
            balances[currency] = balances.GetValueOrDefault(currency) + change;
        }
    }

    void OnShowAdEnd(OnShowAdEnd ad)
    {
        if (ad is { adType: AdType.VIDEO, isWatchedUntilEnd: true })
            currentProperties.adLocation = ad.adLocation;
    }

    void OnBoughtIAP(OnBoughtIAP purchase)
    {
        if (purchase is { successful: true, product: { } product })
            currentProperties.IAPId = product.id;
    }

    // --- reports

    void OnWebRequestCompleted(OnWebRequestCompleted request)
    {
        if (!request.isSuccess)
        {
            currentProperties = new("", "", "");
            return;
        }

        if (BLACKLISTED_ACTIONS.Contains(request.action))
        {
            currentChanges.Clear();
            return;
        }

        currentProperties.actionId = request.action + HelperConvertAndFormat.CapitalizeFirstLetter(actionSuffix);
        lastProperties = currentProperties;
        FinishAndReset(currentProperties);
    }

    void FinishAndReset(VirtualOfferProperties properties)
    {
        foreach (var (currency, change) in earlyChanges)
            currentChanges[currency] = currentChanges.GetValueOrDefault(currency) + change;
        if (properties.adLocation.Length > 0 || properties.IAPId.Length > 0 || currentChanges.Values.Any(static change => change != 0))
            FinishTransaction(properties);
        currentChanges.Clear();
        earlyChanges.Clear();
        currentProperties = new("", "", "");
        actionSuffix = "";
    }

    void FinishTransaction(VirtualOfferProperties properties)
    {
        (string, long)[] rewards = [.. currentChanges.Where(static change => change.Value > 0).Select(static change => (change.Key.ToString(), change.Value))];
        (string, long)[] costs = [.. currentChanges.Where(static change => change.Value < 0).Select(static change => (change.Key.ToString(), -change.Value))];
        var type = properties.IAPId.Length > 0 ? VirtualPurchaseType.IAP
            : properties.adLocation.Length > 0 ? VirtualPurchaseType.REWARDED_AD
            : costs.Length == 0 ? VirtualPurchaseType.IN_GAME_ACTION : VirtualPurchaseType.IN_GAME_CURRENCY;
        Send(new TriggerAnalytics(AnalyticsScope.ALWAYS_SEND,
            KdVirtualPurchase.GetAnalytics(type, properties.actionId, properties.adLocation, properties.IAPId, costs, rewards)));
    }

    /// <summary>The request, ad or purchase that led to the transaction.</summary>
    record struct VirtualOfferProperties(string actionId, string adLocation, string IAPId);
}
