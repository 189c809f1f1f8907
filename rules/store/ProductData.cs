namespace Vantor.SettingsData;

/// <summary>One product of the store.</summary>
public class ProductData
{
    public CurrencyType productCostType;

    /// <summary>The game's own id of it.</summary>
    public string gameProductId = "";
    public string? titleLocalizationKey;
    public string? subTitleLocalizationKey;

    /// <summary>"none", an address of the web or of an asset.</summary>
    public string? iconId;

    /// <summary>The group that it joins while its dates allow.</summary>
    public string? automaticAddToStoreGroupOnEnabled;
    public ProductType iapType;
    public PricingData pricing = new();
    public List<RewardValueDataWithString> rewards = [];

    /// <summary>For a product paid by an ad: the day's first one needs none.</summary>
    public bool isFirstAdDailyFree;
    public int vipGain;
    public bool enabled;
    public List<EntryRulesData> showWhen = [];
    public List<EntryRulesData> hideWhen = [];

    /// <summary>Shown and purchasable, as its card last found.</summary>
    [JsonIgnore] public bool IsAvailable { get; set; }

    /// <summary>Costs nothing now: the page has it for sale, and its price is none or an ad.</summary>
    [JsonIgnore] public bool IsFree => enabled && IsAvailable && productCostType is CurrencyType.FREE or CurrencyType.AD_WATCH;

    /// <summary>Sold to nobody twice.</summary>
    [JsonIgnore] public bool IsSoldOnce => iapType == ProductType.NonConsumable || productCostType == CurrencyType.FREE;

    [JsonIgnore] public bool HasMysteryBox => GetMysteryBoxId() is not null;

    [JsonIgnore] public bool HasExactlyOneTypeOfMysteryBox => rewards.Where(IsBox).DistinctBy(static box => box.rewardSubType).Count() == 1;

    [JsonIgnore] public bool IsItemRewards => rewards.TrueForAll(static reward => reward.rewardType == EnumType.ITEM);

    [JsonIgnore] public bool HasAnyTimerRule => hideWhen.Exists(static rule => rule.type is StoreSettings.BehaviourRules.DATE or StoreSettings.BehaviourRules.TIMER_IN_MINUTES);

    static bool IsBox(RewardValueDataWithString reward) => reward.rewardType == EnumType.MYSTERY_BOX;

    public string? GetMysteryBoxId() => rewards.Find(IsBox)?.rewardSubType;

    public RewardValueDataWithString? GetRewardBySubType(CurrencyType currency) => rewards.Find(reward => reward.rewardSubType == currency.ToString());

    /// <summary>What holds for a purchase, whoever asks. All other rules only say what is shown: a tap may come a moment late.</summary>
    public bool MaySellTo(IStoreCustomer customer)
    {
        if (!enabled || IsSoldOnce && customer.Store.GetAmountPurchased(gameProductId) > 0)
            return false;
        foreach (var rule in showWhen)
            if (rule.type == StoreSettings.BehaviourRules.LEVEL && !rule.IsMet(customer, null))
                return false;
        foreach (var rule in hideWhen)
            if (rule.type is StoreSettings.BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN or StoreSettings.BehaviourRules.CAR_OWNED && rule.IsMet(customer, null))
                return false;
        return true;
    }
}
