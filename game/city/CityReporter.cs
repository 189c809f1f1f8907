using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports buildings, upgrades and visits to other cities to analytics.</summary>
public sealed class CityReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnRepairBuilding>(OnRepairBuilding);
        AddEventReport<OnCompleteBuilding>(OnCompleteBuilding);
        AddEventReport<OnUpgradeBuilding>(OnUpgradeBuilding);
        AddEventReport<OnCityVisitFinished>(OnCityVisitFinished);
    }

    static void OnRepairBuilding(OnRepairBuilding repair) =>
        Report(BuildingUnlocked.GetAnalytics(repair.buildingSaveData,
            repair.buildingSaveData.GetBuildingData()!.initialCost, repair.boughtHcValue, repair.totalSecondsToBuild));

    static void OnCompleteBuilding(OnCompleteBuilding built)
    {
        var building = built.buildingSaveData.GetBuildingData()!;
        Report(BuildingUnlocked.GetAnalytics(built.buildingSaveData,
            [.. building.finalCost, .. building.initialCost], built.boughtHcValue, built.totalSecondsToBuild));
    }

    static void OnUpgradeBuilding(OnUpgradeBuilding upgrade) =>
        Report(BuildingUnlocked.GetAnalytics(upgrade.buildingSaveData, upgrade.finalCost, upgrade.boughtHcValue, upgrade.totalSecondsToBuild));

    static void OnCityVisitFinished(OnCityVisitFinished visit) => Report(CityVisited.GetAnalytics(visit.timeSpent, visit.otherPlayerId, visit.origin));
}
