namespace Vantor.SettingsData;

/// <summary>What a collector's scout finds and what it costs.</summary>
public class SettingsScoutData : BaseData
{
    public SettingsItemSearchData itemSearchConfig = new();
    public SettingsTradeItemData tradeItemConfig = new();
}

/// <summary>The scouts that make some items turn up more often.</summary>
public class SettingsItemSearchData
{
    public ScoutData[] scoutTypes = [];

    /// <summary>For a category that has no price of its own.</summary>
    public ScoutCostBase defaultCategoryScout = new();

    /// <summary>Minutes between two popups that offer a scout.</summary>
    public float cooldownSchedulePopupMinutes;

    /// <summary>What a scout costs and how much she finds.</summary>
    /// <param name="id">A collection's rarity or a category.</param>
    public ScoutCostBase GetOffer(ScoutType scoutType, string id) => Array.Find(GetScoutData(scoutType)?.scouts ?? [], scout => scout.id == id) ?? defaultCategoryScout;

    /// <summary>Of two entries for one kind the later counts.</summary>
    public ScoutData? GetScoutData(ScoutType scoutType) => Array.FindLast(scoutTypes, scout => scout.scoutType == scoutType);
}

public class ScoutData
{
    public bool enabled;
    public ScoutType scoutType;
    public int unlockLevel;
    public int durationMinutes;
    public ScoutCost[] scouts = [];
}

public class ScoutCostBase
{
    public float dropRateMultiplier;
    public CostData cost = new();
}

public class ScoutCost : ScoutCostBase
{
    /// <summary>A collection's rarity or a category.</summary>
    public string id = "";
}

/// <summary>The trade of duplicate items.</summary>
public class SettingsTradeItemData
{
    public int unlockLevel;
    public List<TradeItemData> scouts = [];

    TradeItemData? Find(Rarity rarity) => scouts.Find(one => one.rarity == rarity);

    public TimeSpan GetTradeDuration(Rarity rarity) => TimeSpan.FromMinutes(Find(rarity)?.durationMinutes ?? 0);

    /// <summary>The share of the wait that an ad takes off, and where that ad is shown.</summary>
    public (float Share, string? AdControlId) GetTradeAdInfo(Rarity rarity) => Find(rarity) is { } trade ? (trade.adReduceTimePercentage, trade.adControlId) : (0, null);

    /// <summary>Hard currency by which each further try costs more.</summary>
    public int GetHurryUpCost(Rarity rarity) => Find(rarity)?.costIncrement ?? 0;
}

/// <summary>The trade of an item of one rarity.</summary>
public class TradeItemData
{
    public Rarity rarity;
    public int durationMinutes;

    /// <summary>The share of the wait that one ad takes off.</summary>
    public float adReduceTimePercentage;
    public string auctionPoolConfigId = "";
    public string adControlId = "";

    /// <summary>Hard currency by which each further try costs more.</summary>
    public int costIncrement;
}
