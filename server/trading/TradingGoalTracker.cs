namespace Vantor.Server;

/// <summary>Updates goals about items that are sold at the pawnshop.</summary>
public sealed class TradingGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> hasPawnshop = HasBuilding(BuildingType.PAWNSHOP);

    public TradingGoalTracker()
    {
        CountEvents<PawnshopItemSoldEvent>([DailyTaskType.SELL_X_ITEMS_PAWNSHOP], static (_, _) => 1, hasPawnshop);
        CountEvents<PawnshopItemSoldEvent>([MissionType.EARN_X_SC_PAWNSHOP], static (_, sale) => sale.PaidSum, hasPawnshop);

        CountSuitableItems(MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y, HasRequiredState, hasPawnshop);
        CountSuitableItems(MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y, HasRequiredAppraisal, hasPawnshop);
        CountSuitableItems(TaskType.SELL_X_ITEMS_PROFIT, HasRequiredProfit, hasPawnshop);
        CountSuitableItems(TaskType.SELL_X_ITEMS_CATEGORY, HasRequiredCategory, CanSellItemsOfCategory);
        CountSuitableItems(TaskType.SELL_X_ITEMS_RARITY, HasRequiredRarity, CanSellItemsOfRarity);
    }

    /// <summary>Registers a kind of goal whose progress is the number of sold items that suit the goal.</summary>
    void CountSuitableItems(Enum goalKind, Func<Goal, PawnshopItemSoldEvent, bool> isSuitable, Func<Goal, bool> canProgress) =>
        CountEvents<PawnshopItemSoldEvent>([goalKind], (goal, sale) => isSuitable(goal, sale) ? 1 : 0, canProgress);

    static bool HasRequiredState(Goal goal, PawnshopItemSoldEvent sale) => goal.AcceptsValue(sale.Item.state);

    static bool HasRequiredCategory(Goal goal, PawnshopItemSoldEvent sale) => goal.AcceptsCategory(sale.Item);

    static bool HasRequiredRarity(Goal goal, PawnshopItemSoldEvent sale) => goal.AcceptsRarity(sale.Item);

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
