namespace Vantor.Server;

/// <summary>Checks whether an item counts towards a goal.</summary>
public static class GoalItemExtensions
{
    static ItemData? FindItemType(Goal goal, RuntimeItemData item) => goal.Settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data;

    extension(Goal goal)
    {
        /// <summary>Returns whether an item is as rare as the goal requires. Goals only distinguish between common and rare items.</summary>
        public bool AcceptsRarity(RuntimeItemData item)
        {
            var itemType = FindItemType(goal, item);
            if (itemType is null)
                return false;

            var isCommon = itemType.rarity <= Rarity.UNCOMMON;
            return goal.AcceptsValue(isCommon ? TaskRarityType.LOW : TaskRarityType.HIGH);
        }

        public bool AcceptsCategory(RuntimeItemData item)
        {
            var itemType = FindItemType(goal, item);
            return itemType is not null && goal.AcceptsValue(itemType.category);
        }

        public bool IsAppraisableItem(RuntimeItemData item)
        {
            var itemType = FindItemType(goal, item);
            return itemType is not null && !ItemValueCalculator.IsUnappraisableItem(itemType);
        }

        /// <summary>Returns whether an item has the state or the appraisal result that the goal requires.</summary>
        public bool AcceptsCondition(RuntimeItemData item)
        {
            var requiredAppraisal = goal.FindTarget<AppraisalStatus>();
            return requiredAppraisal is null ? goal.AcceptsValue(item.state) : item.appraisalStatus == requiredAppraisal;
        }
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
