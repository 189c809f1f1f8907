namespace Vantor.Server;

/// <summary>Checks which items count for a goal.</summary>
public static class ItemGoals
{
    static ItemData? KindOf(Goal goal, RuntimeItemData item) => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;

    extension(Goal goal)
    {
        public bool TakesRarity(RuntimeItemData item) => KindOf(goal, item) is { } kind && goal.Takes(kind.rarity <= Rarity.UNCOMMON ? TaskRarityType.LOW : TaskRarityType.HIGH);

        public bool TakesCategory(RuntimeItemData item) => KindOf(goal, item) is { } kind && goal.Takes(kind.category);

        public bool CanAppraise(RuntimeItemData item) => KindOf(goal, item) is { } kind && !ItemValue.IsUnappraisableItem(kind);

        /// <summary>Returns whether an item has the state or the appraisal result that the goal names.</summary>
        public bool TakesCondition(RuntimeItemData item) => goal.AboutA<AppraisalStatus>() is { } appraised ? item.appraisalStatus == appraised : goal.Takes(item.state);
    }
}

/// <summary>Measures the number of item types in the player's catalogue, for goals.</summary>
public sealed class CatalogueGoals : GoalCounts
{
    public CatalogueGoals()
    {
        State(MissionType.OWN_X_CATALOG_ITEMS, Count);
        State(BigTaskType.OWN_N_CATALOG_ITEMS, Count);
    }

    static long Count(Goal goal) => goal.Player.Look<PlayerCatalogue>().kinds.Keys.Count(id => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(id) is { Data.excludeFromCatalog: false });
}
