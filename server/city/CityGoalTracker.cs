namespace Vantor.Server;

/// <summary>Updates goals about the player's buildings and lots, collected income, and visits to other cities.</summary>
public sealed class CityGoalTracker : GoalTracker
{
    public CityGoalTracker()
    {
        Measure(MissionType.OWN_DECORATION_X_AMOUNT_Y, static goal => DecorationMissionParser.FindBuildingPathId(goal.Target) is { } path
            ? Standing(goal).Count(one => one.buildingConfigId == path)
            : Standing(goal).Count(static one => one.buildingType == BuildingType.RENT_HOUSE));
        Measure(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y,
            static goal => Standing(goal).Where(one => one.buildingConfigId == goal.Target).Select(static one => one.level).DefaultIfEmpty().Max());
        Measure(MissionType.REFORM_BUIDING_X, static goal => Standing(goal).Any(one => one.buildingConfigId == goal.Target) ? 1 : 0);
        Measure(MissionType.OWN_LOT_AMOUNT_X, static goal => goal.Player.GetReadOnly<PlayerCityData>().lotsData.Count);
        CountEvents<IncomeCollectedEvent>([MissionType.EARN_X_SC_RENTHOUSE],
            static (_, one) => one.From == BuildingType.RENT_HOUSE ? one.Amount : 0, HasBuilding(BuildingType.RENT_HOUSE));
        CountEvents<IncomeCollectedEvent>([TaskType.COLLECT_X_TIMES_RENTAL_HOUSE],
            static (_, one) => one.From == BuildingType.RENT_HOUSE ? 1 : 0, HasBuilding(BuildingType.RENT_HOUSE));
        CountEvents<CityVisitedEvent>([MissionType.VISIT_X_CITIES], static (_, _) => 1);
    }

    static IEnumerable<BuildingSaveData> Standing(Goal goal) => goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Where(static one => one.IsUsable());
}
