namespace Vantor.Server;

/// <summary>Updates goals about items that the player cleans, repairs, appraises, dismantles or assembles.</summary>
public sealed class WorkshopGoalTracker : GoalTracker
{
    public WorkshopGoalTracker()
    {
        CountCleanedItems();
        CountAppraisedItems();
        CountRepairs();
        CountDismantledItems();
        CountVehicles();
    }

    void CountCleanedItems()
    {
        CountEvents<ItemCleanedEvent>([MissionType.CLEAN_X_ITEMS, DailyTaskType.CLEAN_X_ITEMS], CountOnce, HasBuilding(BuildingType.CLEANING));
        CountEvents<ItemCleanedEvent>([TaskType.CLEAN_X_ITEMS], CountOnce, HasWorkshopAndItems(BuildingType.CLEANING, ItemState.DIRTY));
    }

    void CountAppraisedItems()
    {
        var hasCollege = HasBuilding(BuildingType.COLLEGE);
        CountEvents<ItemAppraisedEvent>([MissionType.APPRAISE_X_ITEMS_COLLEGE, DailyTaskType.COLLEGE_DISCOVER_X_ITEMS], CountOnce, hasCollege);
        CountEvents<ItemAppraisedEvent>([TaskType.COLLEGE_DISCOVER_X_ITEMS], CountOnce,
            goal => hasCollege(goal) && goal.CanFindItems(goal.IsAppraisableItem, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
    }

    void CountRepairs()
    {
        var hasRepairShop = HasBuilding(BuildingType.REPAIRSHOP);
        var hasBrokenItems = HasWorkshopAndItems(BuildingType.REPAIRSHOP, ItemState.BROKEN);
        CountEvents<RepairStartedEvent>([DailyTaskType.START_REPAIR_X_ITEMS], CountOnce, hasRepairShop);
        CountEvents<RepairStartedEvent>([TaskType.START_REPAIR_X_ITEMS], CountOnce, hasBrokenItems);
        CountEvents<ItemRepairedEvent>([MissionType.REPAIR_X_ITEMS], CountOnce, hasRepairShop);
        CountEvents<ItemRepairedEvent>([TaskType.COMPLETE_REPAIR_X_ITEMS], CountOnce, hasBrokenItems);
    }

    void CountDismantledItems()
    {
        var hasScrapyard = HasBuilding(BuildingType.DISMANTLE);
        CountEvents<ItemDismantledEvent>([MissionType.DISMANTLE_X_ITEMS, TaskType.DISMANTLE_X_ITEMS, DailyTaskType.DISMANTLE_X_ITEMS],
            CountOnce, hasScrapyard);
        CountEvents<MaterialsDismantledEvent>([TaskType.DISMANTLE_COLLECT_X_MATERIALS],
            static (goal, collected) => goal.AcceptsValue(collected.Material) ? collected.Amount : 0, hasScrapyard);
    }

    void CountVehicles()
    {
        CountEvents<AssemblyStartedEvent>([MissionType.START_X_ASSEMBLE],
            static (goal, assembly) => AcceptsVehicleType(goal, assembly.VehicleType) ? 1 : 0, HasBuilding(BuildingType.ASSEMBLE));
        CountEvents<VehicleBuiltEvent>([MissionType.COMPLETE_ASSEMBLE, TaskType.ASSEMBLE_X_VEHICLES], CountOnce, IsAssemblingVehicle);
    }

    /// <summary>For events that advance a goal by one.</summary>
    static long CountOnce(Goal goal, PlayerEvent playerEvent) => 1;

    /// <summary>Returns whether the goal names this type of vehicle or its assembly hall, or no type at all.</summary>
    static bool AcceptsVehicleType(Goal goal, FrameType vehicleType) =>
        goal.TargetName == $"ASSEMBLE_{vehicleType}" || goal.AcceptsValue(vehicleType);

    /// <summary>Returns a condition that is true if the player has the workshop and can find enough items for it in auctions.</summary>
    static Func<Goal, bool> HasWorkshopAndItems(BuildingType workshop, ItemState state) =>
        goal => HasBuilding(workshop)(goal) && goal.CanFindItems(state, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);

    /// <summary>Returns whether a vehicle is already being assembled.
    /// Goals for finished vehicles are only given in this case, because the player would otherwise have to collect all parts first.</summary>
    static bool IsAssemblingVehicle(Goal goal)
    {
        var halls = goal.Player.GetReadOnly<AssemblyHallsRecord>().places;
        return halls.Exists(static hall => hall.slots.Exists(static slot => slot.HasItem() && slot.assembleEndTime is not null));
    }
}
