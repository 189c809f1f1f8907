namespace Vantor.Server;

/// <summary>Checks whether an item counts towards a goal.</summary>
public static class GoalItemExtensions
{
    static ItemData? FindItemData(Goal goal, RuntimeItemData item) => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;

    extension(Goal goal)
    {
        public bool AcceptsRarity(RuntimeItemData item) =>
            FindItemData(goal, item) is { } kind && goal.AcceptsValue(kind.rarity <= Rarity.UNCOMMON ? TaskRarityType.LOW : TaskRarityType.HIGH);

        public bool AcceptsCategory(RuntimeItemData item) => FindItemData(goal, item) is { } kind && goal.AcceptsValue(kind.category);

        public bool IsAppraisableItem(RuntimeItemData item) => FindItemData(goal, item) is { } kind && !ItemValueCalculator.IsUnappraisableItem(kind);

        /// <summary>Returns whether an item has the state or the appraisal result that the goal requires.</summary>
        public bool AcceptsCondition(RuntimeItemData item) =>
            goal.FindTarget<AppraisalStatus>() is { } appraised ? item.appraisalStatus == appraised : goal.AcceptsValue(item.state);
    }
}

/// <summary>Updates goals about the number of item types in the player's catalog.</summary>
public sealed class ItemCatalogGoalTracker : GoalTracker
{
    public ItemCatalogGoalTracker()
    {
        MeasureValue(MissionType.OWN_X_CATALOG_ITEMS, CountItemTypes);
        MeasureValue(BigTaskType.OWN_N_CATALOG_ITEMS, CountItemTypes);
    }

    static long CountItemTypes(Goal goal) => goal.Player.GetReadOnly<ItemCatalogRecord>().kinds.Keys
        .Count(id => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(id) is { Data.excludeFromCatalog: false });
}
