namespace Vantor.Server;

/// <summary>What is cleaned, mended, appraised, taken apart and built.</summary>
public sealed class WorkshopGoals : GoalCounts
{
    public WorkshopGoals()
    {
        Deed<ItemCleaned>([MissionType.CLEAN_X_ITEMS, TaskType.CLEAN_X_ITEMS, DailyTaskType.CLEAN_X_ITEMS], static (_, _) => 1, In(BuildingType.CLEANING));
        Deed<ItemAppraised>([MissionType.APPRAISE_X_ITEMS_COLLEGE, TaskType.COLLEGE_DISCOVER_X_ITEMS, DailyTaskType.COLLEGE_DISCOVER_X_ITEMS], static (_, _) => 1, In(BuildingType.COLLEGE));
        Deed<RepairStarted>([TaskType.START_REPAIR_X_ITEMS, DailyTaskType.START_REPAIR_X_ITEMS], static (_, _) => 1, In(BuildingType.REPAIRSHOP));
        Deed<ItemRepaired>([MissionType.REPAIR_X_ITEMS, TaskType.COMPLETE_REPAIR_X_ITEMS], static (_, _) => 1, In(BuildingType.REPAIRSHOP));
        Deed<ItemDismantled>([MissionType.DISMANTLE_X_ITEMS, TaskType.DISMANTLE_X_ITEMS, DailyTaskType.DISMANTLE_X_ITEMS], static (_, _) => 1, In(BuildingType.DISMANTLE));
        Deed<MaterialsDismantled>([TaskType.DISMANTLE_COLLECT_X_MATERIALS], static (goal, one) => goal.Takes(one.Material) ? one.Amount : 0, In(BuildingType.DISMANTLE));
        Deed<AssemblyStarted>([MissionType.START_X_ASSEMBLE], static (goal, one) => goal.About == $"ASSEMBLE_{one.Kind}" || goal.Takes(one.Kind) ? 1 : 0, In(BuildingType.ASSEMBLE));
        Deed<VehicleBuilt>([MissionType.COMPLETE_ASSEMBLE, TaskType.ASSEMBLE_X_VEHICLES], static (_, _) => 1, IsBuilding);
    }

    /// <summary>A vehicle takes its parts and its time: it can be asked for once one is on its way.</summary>
    static bool IsBuilding(Goal goal) => goal.Player.Look<PlayerAssemblyHalls>().places.Exists(hall => hall.slots.Exists(slot => slot.assembleEndTime is not null && slot.HasItem()));
}
