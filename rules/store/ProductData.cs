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
}
