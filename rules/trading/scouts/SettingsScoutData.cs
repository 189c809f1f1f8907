namespace Vantor.SettingsData;

/// <summary>Settings for the scouts, who make certain items appear more often, or exchange items.</summary>
public class SettingsScoutData : BaseData
{
    public SettingsItemSearchData itemSearchConfig = new();
    public SettingsTradeItemData tradeItemConfig = new();
}

/// <summary>Settings for the searches of scouts, which make certain items appear more often.</summary>
public class SettingsItemSearchData
{
    public ScoutData[] scoutTypes = [];

    /// <summary>The default price and effect of sending a scout to search for items.</summary>
    public ScoutCostBase defaultCategoryScout = new();

    /// <summary>The minimum number of minutes between two popups that offer a scout.</summary>
    public float cooldownSchedulePopupMinutes;

    /// <summary>Returns the price and the effect of a scout's search.</summary>
    /// <param name="id">The rarity of the collection, or the name of the category.</param>
    public ScoutCostBase GetScoutCost(ScoutType scoutType, string id)
    {
        var scouts = GetScoutData(scoutType)?.scouts ?? [];
        return Array.Find(scouts, scout => scout.id == id) ?? defaultCategoryScout;
    }

    /// <summary>Returns the settings for this type of search. If there are several entries, returns the last one.</summary>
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
    /// <summary>The rarity of the collections, or the name of the category, for which this price applies.</summary>
    public string id = "";
}

/// <summary>Settings for the exchange of duplicate items by a scout.</summary>
public class SettingsTradeItemData
{
    public int unlockLevel;
    public List<TradeItemData> scouts = [];

    TradeItemData? FindTradeSettings(Rarity rarity) => scouts.Find(settings => settings.rarity == rarity);

    public TimeSpan GetTradeDuration(Rarity rarity) => TimeSpan.FromMinutes(FindTradeSettings(rarity)?.durationMinutes ?? 0);

    /// <summary>Returns which fraction of the waiting time an ad saves, and the id of the place in the game where the ad is offered.</summary>
    public (float Share, string? AdControlId) GetTradeAdInfo(Rarity rarity)
    {
        var tradeSettings = FindTradeSettings(rarity);
        return tradeSettings is null ? (0, null) : (tradeSettings.adReduceTimePercentage, tradeSettings.adControlId);
    }

    /// <summary>Returns the price in hard currency (gems) for the first additional try to get a better item. Each further try costs this amount more.</summary>
    public int GetHurryUpCost(Rarity rarity) => FindTradeSettings(rarity)?.costIncrement ?? 0;
}

/// <summary>Settings for the exchange of items of one rarity.</summary>
public class TradeItemData
{
    public Rarity rarity;
    public int durationMinutes;

    /// <summary>The fraction of the waiting time that one ad saves.</summary>
    public float adReduceTimePercentage;
    public string auctionPoolConfigId = "";
    public string adControlId = "";

    /// <summary>The price in hard currency (gems) for the first additional try to get a better item. Each further try costs this amount more.</summary>
    public int costIncrement;
}
