namespace Vantor.Server;

/// <summary>Checks whether an item counts towards a goal.</summary>
public static class GoalItemExtensions
{
    static ItemData? KindOf(Goal goal, RuntimeItemData item) => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;

    extension(Goal goal)
    {
        public bool AcceptsRarity(RuntimeItemData item) =>
            KindOf(goal, item) is { } kind && goal.Accepts(kind.rarity <= Rarity.UNCOMMON ? TaskRarityType.LOW : TaskRarityType.HIGH);

        public bool AcceptsCategory(RuntimeItemData item) => KindOf(goal, item) is { } kind && goal.Accepts(kind.category);

        public bool CanAppraise(RuntimeItemData item) => KindOf(goal, item) is { } kind && !ItemValueCalculator.IsUnappraisableItem(kind);

        /// <summary>Returns whether an item has the state or the appraisal result that the goal requires.</summary>
        public bool AcceptsCondition(RuntimeItemData item) =>
            goal.GetTarget<AppraisalStatus>() is { } appraised ? item.appraisalStatus == appraised : goal.Accepts(item.state);
    }
}

/// <summary>Updates goals about the number of item types in the player's catalog.</summary>
public sealed class CatalogueGoalTracker : GoalTracker
{
    public CatalogueGoalTracker()
    {
        Measure(MissionType.OWN_X_CATALOG_ITEMS, Count);
        Measure(BigTaskType.OWN_N_CATALOG_ITEMS, Count);
    }

    static long Count(Goal goal) => goal.Player.GetReadOnly<CatalogueRecord>().kinds.Keys
        .Count(id => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(id) is { Data.excludeFromCatalog: false });
}
