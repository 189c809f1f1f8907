namespace Vantor.Server;

/// <summary>Which items a goal means.</summary>
public static class ItemGoals
{
    static ItemData? KindOf(Goal goal, RuntimeItemData item) => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;

    extension(Goal goal)
    {
        public bool TakesRarity(RuntimeItemData item) => KindOf(goal, item) is { } kind && goal.Takes(kind.rarity <= Rarity.UNCOMMON ? TaskRarityType.LOW : TaskRarityType.HIGH);

        public bool TakesCategory(RuntimeItemData item) => KindOf(goal, item) is { } kind && goal.Takes(kind.category);

        public bool CanAppraise(RuntimeItemData item) => KindOf(goal, item) is { } kind && !ItemValue.IsUnappraisableItem(kind);

        /// <summary>Names a state, or else what an appraisal has shown.</summary>
        public bool TakesCondition(RuntimeItemData item) => goal.AboutA<AppraisalStatus>() is { } appraised ? item.appraisalStatus == appraised : goal.Takes(item.state);
    }
}

/// <summary>The kinds in the album.</summary>
public sealed class CatalogueGoals : GoalCounts
{
    public CatalogueGoals()
    {
        State(MissionType.OWN_X_CATALOG_ITEMS, Count);
        State(BigTaskType.OWN_N_CATALOG_ITEMS, Count);
    }

    static long Count(Goal goal) => goal.Player.Look<PlayerCatalogue>().kinds.Keys.Count(id => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(id) is { Data.excludeFromCatalog: false });
}
