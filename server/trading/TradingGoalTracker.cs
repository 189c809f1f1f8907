namespace Vantor.Server;

/// <summary>Updates goals about items that are sold at the pawnshop.</summary>
public sealed class TradingGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> hasPawnshop = HasBuilding(BuildingType.PAWNSHOP);

    public TradingGoalTracker()
    {
        CountSoldItems(DailyTaskType.SELL_X_ITEMS_PAWNSHOP, meetsGoal: static (_, _) => true, canProgress: hasPawnshop);
        CountSoldItems(MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y, static (goal, sale) => goal.AcceptsValue(sale.Item.state), canProgress: hasPawnshop);
        CountSoldItems(MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y, HasRequiredAppraisal, canProgress: hasPawnshop);
        CountSoldItems(TaskType.SELL_X_ITEMS_PROFIT, HasRequiredProfit, canProgress: hasPawnshop);
        CountSoldItems(TaskType.SELL_X_ITEMS_CATEGORY, static (goal, sale) => goal.AcceptsCategory(sale.Item), canProgress: CanSellItemsOfCategory);
        CountSoldItems(TaskType.SELL_X_ITEMS_RARITY, static (goal, sale) => goal.AcceptsRarity(sale.Item), canProgress: CanSellItemsOfRarity);
        CountEvents<PawnshopItemSoldEvent>([MissionType.EARN_X_SC_PAWNSHOP], static (_, sale) => sale.PaidSum, canProgress: hasPawnshop);
    }

    /// <summary>Registers a kind of goal whose progress is the number of sold items that meet a condition.</summary>
    void CountSoldItems(Enum goalKind, Func<Goal, PawnshopItemSoldEvent, bool> meetsGoal, Func<Goal, bool> canProgress) =>
        CountEvents<PawnshopItemSoldEvent>([goalKind], (goal, sale) => meetsGoal(goal, sale) ? 1 : 0, canProgress);

    /// <summary>Returns whether the player has a pawnshop, and can find enough items of the goal's category in auctions.</summary>
    static bool CanSellItemsOfCategory(Goal goal) =>
        hasPawnshop(goal) && goal.CanFindItems(goal.AcceptsCategory, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);

    /// <summary>Returns whether the player has a pawnshop, and can find enough items of the goal's rarity in auctions.</summary>
    static bool CanSellItemsOfRarity(Goal goal) =>
        hasPawnshop(goal) && goal.CanFindItems(goal.AcceptsRarity, GoalFeasibilityExtensions.MinSuitableItemsPerAuction);

    /// <summary>Returns whether the item was appraised, with a result that the goal accepts.</summary>
    static bool HasRequiredAppraisal(Goal goal, PawnshopItemSoldEvent sale)
    {
        var status = sale.Item.appraisalStatus;
        var isAppraised = status is AppraisalStatus.REPLICA or AppraisalStatus.AUTHENTIC or AppraisalStatus.SPECIAL_EDITION;
        return isAppraised && goal.AcceptsValue(status);
    }

    /// <summary>Returns whether the profit of the sale was at least as high as the goal requires. The goal's target is a fraction of the item's price, such as
    /// "0.1".</summary>
    static bool HasRequiredProfit(Goal goal, PawnshopItemSoldEvent sale) =>
        float.TryParse(goal.TargetName, CultureInfo.InvariantCulture, out var requiredProfit) && sale.ProfitFraction >= requiredProfit;
}
