namespace Vantor.Server;

/// <summary>Measures the player's buildings and lots, and counts collected income and visits, for goals.</summary>
public sealed class CityGoals : GoalCounts
{
    public CityGoals()
    {
        State(MissionType.OWN_DECORATION_X_AMOUNT_Y, static goal => DecorationGoal.FindPath(goal.About) is { } path
            ? Standing(goal).Count(one => one.buildingConfigId == path)
            : Standing(goal).Count(static one => one.buildingType == BuildingType.RENT_HOUSE));
        State(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, static goal => Standing(goal).Where(one => one.buildingConfigId == goal.About).Select(static one => one.level).DefaultIfEmpty().Max());
        State(MissionType.REFORM_BUIDING_X, static goal => Standing(goal).Any(one => one.buildingConfigId == goal.About) ? 1 : 0);
        State(MissionType.OWN_LOT_AMOUNT_X, static goal => goal.Player.Look<PlayerCityData>().lotsData.Count);
        Deed<IncomeCollected>([MissionType.EARN_X_SC_RENTHOUSE], static (_, one) => one.From == BuildingType.RENT_HOUSE ? one.Amount : 0, In(BuildingType.RENT_HOUSE));
        Deed<IncomeCollected>([TaskType.COLLECT_X_TIMES_RENTAL_HOUSE], static (_, one) => one.From == BuildingType.RENT_HOUSE ? 1 : 0, In(BuildingType.RENT_HOUSE));
        Deed<CityVisited>([MissionType.VISIT_X_CITIES], static (_, _) => 1);
    }

    static IEnumerable<BuildingSaveData> Standing(Goal goal) => goal.Player.Look<PlayerCityData>().buildingsData.Where(static one => one.IsAtWork());
}
