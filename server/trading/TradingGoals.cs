namespace Vantor.Server;

/// <summary>Counts items that are sold at the pawnshop, for goals.</summary>
public sealed class TradingGoals : GoalCounts
{
    static readonly Func<Goal, bool> isOpen = In(BuildingType.PAWNSHOP);

    public TradingGoals()
    {
        Deed<FindSold>([DailyTaskType.SELL_X_ITEMS_PAWNSHOP], static (_, _) => 1, isOpen);
        Deed<FindSold>([MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y], static (goal, one) => goal.Takes(one.Item.state) ? 1 : 0, isOpen);
        Deed<FindSold>([MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y], static (goal, one) =>
            one.Item.appraisalStatus is AppraisalStatus.REPLICA or AppraisalStatus.AUTHENTIC or AppraisalStatus.SPECIAL_EDITION && goal.Takes(one.Item.appraisalStatus) ? 1 : 0, isOpen);
        Deed<FindSold>([MissionType.EARN_X_SC_PAWNSHOP], static (_, one) => one.Sum, isOpen);
        Deed<FindSold>([TaskType.SELL_X_ITEMS_PROFIT], static (goal, one) => float.TryParse(goal.About, CultureInfo.InvariantCulture, out var least) && one.Profit >= least ? 1 : 0, isOpen);
        Deed<FindSold>([TaskType.SELL_X_ITEMS_CATEGORY], static (goal, one) => goal.TakesCategory(one.Item) ? 1 : 0, static goal => isOpen(goal) && goal.IsOften(goal.TakesCategory, StorageFinds.EachOther));
        Deed<FindSold>([TaskType.SELL_X_ITEMS_RARITY], static (goal, one) => goal.TakesRarity(one.Item) ? 1 : 0, static goal => isOpen(goal) && goal.IsOften(goal.TakesRarity, StorageFinds.Each));
    }
}
