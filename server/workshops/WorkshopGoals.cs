namespace Vantor.Server;

/// <summary>Counts items that are cleaned, repaired, appraised, dismantled or assembled, for goals.</summary>
public sealed class WorkshopGoals : GoalCounts
{
    public WorkshopGoals()
    {
        Deed<ItemCleaned>([MissionType.CLEAN_X_ITEMS, DailyTaskType.CLEAN_X_ITEMS], static (_, _) => 1, In(BuildingType.CLEANING));
        Deed<ItemCleaned>([TaskType.CLEAN_X_ITEMS], static (_, _) => 1, WithWork(BuildingType.CLEANING, ItemState.DIRTY));
        var isCollegeOpen = In(BuildingType.COLLEGE);
        Deed<ItemAppraised>([MissionType.APPRAISE_X_ITEMS_COLLEGE, DailyTaskType.COLLEGE_DISCOVER_X_ITEMS], static (_, _) => 1, isCollegeOpen);
        Deed<ItemAppraised>([TaskType.COLLEGE_DISCOVER_X_ITEMS], static (_, _) => 1, goal => isCollegeOpen(goal) && goal.IsOften(goal.CanAppraise, StorageFinds.EachOther));
        Deed<RepairStarted>([DailyTaskType.START_REPAIR_X_ITEMS], static (_, _) => 1, In(BuildingType.REPAIRSHOP));
        Deed<RepairStarted>([TaskType.START_REPAIR_X_ITEMS], static (_, _) => 1, WithWork(BuildingType.REPAIRSHOP, ItemState.BROKEN));
        Deed<ItemRepaired>([MissionType.REPAIR_X_ITEMS], static (_, _) => 1, In(BuildingType.REPAIRSHOP));
        Deed<ItemRepaired>([TaskType.COMPLETE_REPAIR_X_ITEMS], static (_, _) => 1, WithWork(BuildingType.REPAIRSHOP, ItemState.BROKEN));
        Deed<ItemDismantled>([MissionType.DISMANTLE_X_ITEMS, TaskType.DISMANTLE_X_ITEMS, DailyTaskType.DISMANTLE_X_ITEMS], static (_, _) => 1, In(BuildingType.DISMANTLE));
        Deed<MaterialsDismantled>([TaskType.DISMANTLE_COLLECT_X_MATERIALS], static (goal, one) => goal.Takes(one.Material) ? one.Amount : 0, In(BuildingType.DISMANTLE));
        Deed<AssemblyStarted>([MissionType.START_X_ASSEMBLE], static (goal, one) => goal.About == $"ASSEMBLE_{one.Kind}" || goal.Takes(one.Kind) ? 1 : 0, In(BuildingType.ASSEMBLE));
        Deed<VehicleBuilt>([MissionType.COMPLETE_ASSEMBLE, TaskType.ASSEMBLE_X_VEHICLES], static (_, _) => 1, IsBuilding);
    }

    /// <summary>Returns a condition that is true when the player has the workshop, and auctions contain enough items that need it.</summary>
    static Func<Goal, bool> WithWork(BuildingType workshop, ItemState state) => goal => In(workshop)(goal) && goal.IsOften(state, StorageFinds.EachOther);

    /// <summary>Returns whether a vehicle is being assembled. Only then can a goal ask for one, because collecting the parts takes long.</summary>
    static bool IsBuilding(Goal goal) => goal.Player.Look<PlayerAssemblyHalls>().places.Exists(hall => hall.slots.Exists(slot => slot.assembleEndTime is not null && slot.HasItem()));
}
