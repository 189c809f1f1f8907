namespace Vantor.Analytics.List;

/// <summary>Analytics event for a building that was built, repaired or upgraded.</summary>
public static class BuildingUnlocked
{
    public const string ANALYTIC_NAME = "building_unlocked";

    public static AnalyticsData GetAnalytics(BuildingSaveData building, CostData[] costs, int boughtHcValue, int secondsToBuild) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("building_id", building.buildingConfigId)
            .With("building_type", building.buildingType)
            .With("level", building.level)
            .With("materials_used", AnalyticsHelper.GetCostJson(costs, EnumType.MATERIAL))
            .With("SC_spent", GetPrice(costs, CurrencyType.SC))
            .With("HC_spent", boughtHcValue + GetPrice(costs, CurrencyType.HC))
            .With("time_to_complete", secondsToBuild)
            .With("ads_hurry", building.hurryUpAds)
            .With("hc_hurry", building.hurryUpHC)
            .With("hc_hurry_price", building.hurryUpHcTotalSpent));

    static int GetPrice(CostData[] costs, CurrencyType currency) => Array.Find(costs, cost => cost.currencySubType == currency)?.price ?? 0;
}

/// <summary>Analytics event for a visit to another player's city.</summary>
public static class CityVisited
{
    public const string ANALYTIC_NAME = "city_visited";

    public static AnalyticsData GetAnalytics(TimeSpan timeSpent, string otherPlayerId, CityVisitOrigin origin) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("id_city", otherPlayerId)
        .With("time_spent_on_city", timeSpent.TotalSeconds)
        .With("came_from", origin));
}
