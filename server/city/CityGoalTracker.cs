namespace Vantor.Server;

/// <summary>Updates goals about the player's buildings and lots, collected income, and visits to other cities.</summary>
public sealed class CityGoalTracker : GoalTracker
{
    public CityGoalTracker()
    {
        MeasureValue(MissionType.OWN_DECORATION_X_AMOUNT_Y, static goal => DecorationMissionParser.FindRequiredBuildingId(goal.TargetName) is { } path
            ? GetUsableBuildings(goal).Count(one => one.buildingConfigId == path)
            : GetUsableBuildings(goal).Count(static one => one.buildingType == BuildingType.RENT_HOUSE));
        MeasureValue(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y,
            static goal => GetUsableBuildings(goal).Where(one => one.buildingConfigId == goal.TargetName)
                .Select(static one => one.level).DefaultIfEmpty().Max());
        MeasureValue(MissionType.REFORM_BUIDING_X, static goal => GetUsableBuildings(goal).Any(one => one.buildingConfigId == goal.TargetName) ? 1 : 0);
        MeasureValue(MissionType.OWN_LOT_AMOUNT_X, static goal => goal.Player.GetReadOnly<PlayerCityData>().lotsData.Count);
        CountEvents<IncomeCollectedEvent>([MissionType.EARN_X_SC_RENTHOUSE],
            static (_, one) => one.SourceBuilding == BuildingType.RENT_HOUSE ? one.Amount : 0, HasBuilding(BuildingType.RENT_HOUSE));
        CountEvents<IncomeCollectedEvent>([TaskType.COLLECT_X_TIMES_RENTAL_HOUSE],
            static (_, one) => one.SourceBuilding == BuildingType.RENT_HOUSE ? 1 : 0, HasBuilding(BuildingType.RENT_HOUSE));
        CountEvents<CityVisitedEvent>([MissionType.VISIT_X_CITIES], static (_, _) => 1);
    }

    static IEnumerable<BuildingSaveData> GetUsableBuildings(Goal goal) =>
        goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Where(static one => one.IsUsable());
}
