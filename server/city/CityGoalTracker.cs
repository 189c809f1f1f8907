namespace Vantor.Server;

/// <summary>Updates goals about the player's buildings and lots, collected income, and visits to other cities.</summary>
public sealed class CityGoalTracker : GoalTracker
{
    public CityGoalTracker()
    {
        MeasureValue(MissionType.OWN_DECORATION_X_AMOUNT_Y, CountRequiredBuildings);
        MeasureValue(MissionType.UPGRADE_BUILDING_X_TO_LEVEL_Y, GetHighestTargetBuildingLevel);
        MeasureValue(MissionType.REFORM_BUIDING_X, static goal => GetUsableTargetBuildings(goal).Any() ? 1 : 0);
        MeasureValue(MissionType.OWN_LOT_AMOUNT_X, static goal => goal.Player.GetReadOnly<PlayerCityData>().lotsData.Count);

        CountCollectedRents(MissionType.EARN_X_SC_RENTHOUSE, static rent => rent.Amount);
        CountCollectedRents(TaskType.COLLECT_X_TIMES_RENTAL_HOUSE, static _ => 1);
        CountEvents<CityVisitedEvent>([MissionType.VISIT_X_CITIES], static (_, _) => 1);
    }

    /// <summary>Lets each income that the player collects from a rent house count towards goals of this kind.</summary>
    void CountCollectedRents(Enum kind, Func<IncomeCollectedEvent, long> getAmount) => CountEvents<IncomeCollectedEvent>([kind],
        (_, income) => income.SourceBuilding == BuildingType.RENT_HOUSE ? getAmount(income) : 0,
        canProgress: HasBuilding(BuildingType.RENT_HOUSE));

    /// <summary>Returns how many of the required buildings the player has. The mission requires either one kind of building, or any rent houses.</summary>
    static long CountRequiredBuildings(Goal goal)
    {
        var requiredBuildingId = DecorationMissionParser.FindRequiredBuildingId(goal.TargetName);
        return requiredBuildingId is null
            ? GetUsableBuildings(goal).Count(static one => one.buildingType == BuildingType.RENT_HOUSE)
            : GetUsableBuildings(goal).Count(one => one.buildingConfigId == requiredBuildingId);
    }

    static long GetHighestTargetBuildingLevel(Goal goal) => GetUsableTargetBuildings(goal).Select(static one => one.level).DefaultIfEmpty().Max();

    /// <summary>Returns the player's buildings of the kind that the goal names, without ruins and construction sites.</summary>
    static IEnumerable<BuildingSaveData> GetUsableTargetBuildings(Goal goal) =>
        GetUsableBuildings(goal).Where(one => one.buildingConfigId == goal.TargetName);

    static IEnumerable<BuildingSaveData> GetUsableBuildings(Goal goal) =>
        goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Where(static one => one.IsUsable());
}
