namespace Vantor.SettingsData;

/// <summary>One product of the store.</summary>
public class ProductData
{
    public CurrencyType productCostType;

    /// <summary>The id of the product within the game.</summary>
    public string gameProductId = "";
    public string? titleLocalizationKey;
    public string? subTitleLocalizationKey;

    /// <summary>The name of the product's picture. If it is null, empty or "none", the picture of the first reward is shown.</summary>
    public string? iconId;

    /// <summary>The id of a group to which the product is added automatically while it is available.</summary>
    public string? automaticAddToStoreGroupOnEnabled;
    public ProductType iapType;
    public PricingData pricing = new();
    public List<RewardValueDataWithString> rewards = [];

    /// <summary>True if the player gets this product once a day without watching an ad. This is only for products that normally cost an ad.</summary>
    public bool isFirstAdDailyFree;
    public int vipGain;
    public bool enabled;
    public List<EntryRulesData> showWhen = [];
    public List<EntryRulesData> hideWhen = [];

    /// <summary>True if the product was visible and could be bought when the store last updated its card.</summary>
    [JsonIgnore]
    public bool IsAvailable { get; set; }

    /// <summary>True if the product can be bought at the moment, and is free or costs only an ad.</summary>
    [JsonIgnore]
    public bool IsFree
    {
        get
        {
            var costsNoMoney = productCostType is CurrencyType.FREE or CurrencyType.AD_WATCH;
            return enabled && IsAvailable && costsNoMoney;
        }
    }

    /// <summary>True if each player can buy the product only once.</summary>
    [JsonIgnore]
    public bool IsSoldOncePerPlayer => iapType == ProductType.NonConsumable || productCostType == CurrencyType.FREE;

    [JsonIgnore] public bool HasMysteryBox => GetMysteryBoxId() is not null;

    [JsonIgnore] public bool HasExactlyOneTypeOfMysteryBox => rewards.Where(IsBox).DistinctBy(static box => box.rewardSubType).Count() == 1;

    [JsonIgnore] public bool IsItemRewards => rewards.TrueForAll(static reward => reward.rewardType == EnumType.ITEM);

    [JsonIgnore]
    public bool HasAnyTimerRule =>
        hideWhen.Exists(static rule => rule.type is StoreSettings.BehaviourRules.DATE or StoreSettings.BehaviourRules.TIMER_IN_MINUTES);

    static bool IsBox(RewardValueDataWithString reward) => reward.rewardType == EnumType.MYSTERY_BOX;

    public string? GetMysteryBoxId() => rewards.Find(IsBox)?.rewardSubType;

    public RewardValueDataWithString? GetRewardBySubType(CurrencyType currency) => rewards.Find(reward => reward.rewardSubType == currency.ToString());

    /// <summary>Checks whether the player may buy the product. Of its rules, only those about the level, earlier purchases and owned cars count.
    /// Rules about time are ignored, because a purchase may arrive shortly after an offer has ended.</summary>
    public bool CanBeBoughtBy(IStoreCustomer customer)
    {
        var wasBoughtBefore = customer.StoreHistory.GetAmountPurchased(gameProductId) > 0;
        if (!enabled || (IsSoldOncePerPlayer && wasBoughtBefore))
            return false;

        var levelRules = showWhen.Where(static rule => rule.type == StoreSettings.BehaviourRules.LEVEL);
        if (!levelRules.All(IsMet))
            return false;

        var ownershipRules = hideWhen.Where(static rule =>
            rule.type is StoreSettings.BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN or StoreSettings.BehaviourRules.CAR_OWNED);
        return !ownershipRules.Any(IsMet);

        // these rules don't need to know since when the product is shown
        bool IsMet(EntryRulesData rule) => rule.IsMet(customer, availability: null);
    }

    /// <summary>Checks whether the store shows the product to this player now.</summary>
    public bool IsShownTo(IStoreCustomer customer)
    {
        var availability = customer.StoreHistory.productsAvailability.GetValueOrDefault(gameProductId);
        return enabled && EntryRulesData.AreRulesMet(showWhen, hideWhen, customer, availability);
    }
}
