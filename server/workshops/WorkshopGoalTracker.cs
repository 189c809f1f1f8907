namespace Vantor.Server;

/// <summary>Updates goals about items that the player cleans, repairs, appraises, dismantles or assembles.</summary>
public sealed class WorkshopGoalTracker : GoalTracker
{
    public WorkshopGoalTracker()
    {
        CountEvents<ItemCleanedEvent>([MissionType.CLEAN_X_ITEMS, DailyTaskType.CLEAN_X_ITEMS], static (_, _) => 1, HasBuilding(BuildingType.CLEANING));
        CountEvents<ItemCleanedEvent>([TaskType.CLEAN_X_ITEMS], static (_, _) => 1, HasWorkshopAndItems(BuildingType.CLEANING, ItemState.DIRTY));
        var isCollegeOpen = HasBuilding(BuildingType.COLLEGE);
        CountEvents<ItemAppraisedEvent>([MissionType.APPRAISE_X_ITEMS_COLLEGE, DailyTaskType.COLLEGE_DISCOVER_X_ITEMS], static (_, _) => 1, isCollegeOpen);
        CountEvents<ItemAppraisedEvent>([TaskType.COLLEGE_DISCOVER_X_ITEMS],
            static (_, _) => 1, goal => isCollegeOpen(goal)
                && goal.CanFindItems(goal.IsAppraisableItem, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
        CountEvents<RepairStartedEvent>([DailyTaskType.START_REPAIR_X_ITEMS], static (_, _) => 1, HasBuilding(BuildingType.REPAIRSHOP));
        CountEvents<RepairStartedEvent>([TaskType.START_REPAIR_X_ITEMS], static (_, _) => 1, HasWorkshopAndItems(BuildingType.REPAIRSHOP, ItemState.BROKEN));
        CountEvents<ItemRepairedEvent>([MissionType.REPAIR_X_ITEMS], static (_, _) => 1, HasBuilding(BuildingType.REPAIRSHOP));
        CountEvents<ItemRepairedEvent>([TaskType.COMPLETE_REPAIR_X_ITEMS], static (_, _) => 1, HasWorkshopAndItems(BuildingType.REPAIRSHOP, ItemState.BROKEN));
        CountEvents<ItemDismantledEvent>([MissionType.DISMANTLE_X_ITEMS, TaskType.DISMANTLE_X_ITEMS, DailyTaskType.DISMANTLE_X_ITEMS],
            static (_, _) => 1, HasBuilding(BuildingType.DISMANTLE));
        CountEvents<MaterialsDismantledEvent>([TaskType.DISMANTLE_COLLECT_X_MATERIALS],
            static (goal, one) => goal.AcceptsValue(one.Material) ? one.Amount : 0, HasBuilding(BuildingType.DISMANTLE));
        CountEvents<AssemblyStartedEvent>([MissionType.START_X_ASSEMBLE],
            static (goal, one) => goal.TargetName == $"ASSEMBLE_{one.VehicleType}" || goal.AcceptsValue(one.VehicleType) ? 1 : 0,
            HasBuilding(BuildingType.ASSEMBLE));
        CountEvents<VehicleBuiltEvent>([MissionType.COMPLETE_ASSEMBLE, TaskType.ASSEMBLE_X_VEHICLES], static (_, _) => 1, IsAssemblingVehicle);
    }

    /// <summary>Returns a condition that is true if the player has the workshop and can find enough items for it in auctions.</summary>
    static Func<Goal, bool> HasWorkshopAndItems(BuildingType workshop, ItemState state) =>
        goal => HasBuilding(workshop)(goal) && goal.CanFindItems(state, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);

    /// <summary>Returns whether a vehicle is already being assembled.
    /// Goals for finished vehicles are only given in this case, because the player would otherwise have to collect all parts first.</summary>
    static bool IsAssemblingVehicle(Goal goal) =>
        goal.Player.GetReadOnly<AssemblyHallsRecord>().places.Exists(hall => hall.slots.Exists(slot => slot.assembleEndTime is not null && slot.HasItem()));
}
