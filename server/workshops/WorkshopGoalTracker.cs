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
        AdvanceByOne<ItemCleanedEvent>([MissionType.CLEAN_X_ITEMS, DailyTaskType.CLEAN_X_ITEMS], canProgress: HasBuilding(BuildingType.CLEANING));
        AdvanceByOne<ItemCleanedEvent>([TaskType.CLEAN_X_ITEMS], canProgress: HasWorkshopAndItems(BuildingType.CLEANING, ItemState.DIRTY));
    }

    void CountAppraisedItems()
    {
        var hasCollege = HasBuilding(BuildingType.COLLEGE);
        AdvanceByOne<ItemAppraisedEvent>([MissionType.APPRAISE_X_ITEMS_COLLEGE, DailyTaskType.COLLEGE_DISCOVER_X_ITEMS], canProgress: hasCollege);
        AdvanceByOne<ItemAppraisedEvent>([TaskType.COLLEGE_DISCOVER_X_ITEMS],
            canProgress: goal => hasCollege(goal) && goal.CanFindItems(goal.IsAppraisableItem, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
    }

    /// <summary>Registers the goals for started and for successful repairs.</summary>
    void CountRepairs()
    {
        var hasRepairShop = HasBuilding(BuildingType.REPAIRSHOP);
        AdvanceByOne<RepairStartedEvent>([DailyTaskType.START_REPAIR_X_ITEMS], canProgress: hasRepairShop);
        AdvanceByOne<ItemRepairedEvent>([MissionType.REPAIR_X_ITEMS], canProgress: hasRepairShop);

        // the player must be able to complete a season task within a few auctions, so broken items must be frequent there
        var canFinishSeasonTask = HasWorkshopAndItems(BuildingType.REPAIRSHOP, ItemState.BROKEN);
        AdvanceByOne<RepairStartedEvent>([TaskType.START_REPAIR_X_ITEMS], canProgress: canFinishSeasonTask);
        AdvanceByOne<ItemRepairedEvent>([TaskType.COMPLETE_REPAIR_X_ITEMS], canProgress: canFinishSeasonTask);
    }

    void CountDismantledItems()
    {
        var hasScrapyard = HasBuilding(BuildingType.DISMANTLE);
        AdvanceByOne<ItemDismantledEvent>([MissionType.DISMANTLE_X_ITEMS, TaskType.DISMANTLE_X_ITEMS, DailyTaskType.DISMANTLE_X_ITEMS],
            canProgress: hasScrapyard);
        CountEvents<MaterialsDismantledEvent>([TaskType.DISMANTLE_COLLECT_X_MATERIALS],
            static (goal, collected) => goal.AcceptsValue(collected.Material) ? collected.Amount : 0, canProgress: hasScrapyard);
    }

    void CountVehicles()
    {
        CountEvents<AssemblyStartedEvent>([MissionType.START_X_ASSEMBLE],
            static (goal, assembly) => AcceptsVehicleType(goal, assembly.VehicleType) ? 1 : 0, canProgress: HasBuilding(BuildingType.ASSEMBLE));
        AdvanceByOne<VehicleBuiltEvent>([MissionType.COMPLETE_ASSEMBLE, TaskType.ASSEMBLE_X_VEHICLES], canProgress: IsAssemblingVehicle);
    }

    /// <summary>Registers a type of event that advances goals of these kinds by one.</summary>
    void AdvanceByOne<TEvent>(Enum[] goalKinds, Func<Goal, bool> canProgress) where TEvent : PlayerEvent =>
        CountEvents<TEvent>(goalKinds, static (_, _) => 1, canProgress);

    /// <summary>Returns whether the goal names this type of vehicle or its vehicle hall, or no type at all.</summary>
    static bool AcceptsVehicleType(Goal goal, FrameType vehicleType) =>
        goal.TargetName == $"ASSEMBLE_{vehicleType}" || goal.AcceptsValue(vehicleType);

    /// <summary>Returns a condition that is true if the player has the workshop and can find enough items for it in auctions.</summary>
    static Func<Goal, bool> HasWorkshopAndItems(BuildingType workshop, ItemState state) =>
        goal => HasBuilding(workshop)(goal) && goal.CanFindItems(state, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);

    /// <summary>Returns whether a vehicle is already being assembled.
    /// Goals for finished vehicles are only given in this case, because the player would otherwise have to collect all parts first.</summary>
    static bool IsAssemblingVehicle(Goal goal)
    {
        var halls = goal.Player.GetReadOnly<VehicleHallsRecord>().places;
        return halls.Exists(static hall => hall.slots.Exists(static slot => slot.HasItem() && slot.assembleEndTime is not null));
    }
}
