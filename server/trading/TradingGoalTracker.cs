namespace Vantor.Server;

/// <summary>Updates goals about items that are sold at the pawnshop.</summary>
public sealed class TradingGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> hasPawnshop = HasBuilding(BuildingType.PAWNSHOP);

    public TradingGoalTracker()
    {
        CountEvents<PawnshopItemSoldEvent>([DailyTaskType.SELL_X_ITEMS_PAWNSHOP], static (_, _) => 1, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y],
            static (goal, one) => goal.AcceptsValue(one.Item.state) ? 1 : 0, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y], static (goal, one) =>
            one.Item.appraisalStatus is AppraisalStatus.REPLICA or AppraisalStatus.AUTHENTIC or AppraisalStatus.SPECIAL_EDITION
            && goal.AcceptsValue(one.Item.appraisalStatus) ? 1 : 0, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([MissionType.EARN_X_SC_PAWNSHOP], static (_, one) => one.PaidSum, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([TaskType.SELL_X_ITEMS_PROFIT],
            static (goal, one) => float.TryParse(goal.TargetName, CultureInfo.InvariantCulture, out var least) && one.ProfitFraction >= least ? 1
                : 0, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([TaskType.SELL_X_ITEMS_CATEGORY], static (goal, one) => goal.AcceptsCategory(one.Item) ? 1 : 0,
            static goal => hasPawnshop(goal) && goal.CanFindItems(goal.AcceptsCategory, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
        CountEvents<PawnshopItemSoldEvent>([TaskType.SELL_X_ITEMS_RARITY], static (goal, one) => goal.AcceptsRarity(one.Item) ? 1 : 0,
            static goal => hasPawnshop(goal) && goal.CanFindItems(goal.AcceptsRarity, GoalFeasibilityExtensions.MinSuitableItemsPerAuction));
    }
}
