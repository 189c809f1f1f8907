namespace Vantor.Server;

/// <summary>Updates goals about successful bargains at the flea market, and about what the player paid for them.</summary>
public sealed class FleaMarketGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> isOpen = HasBuilding(BuildingType.FLEAMARKET);

    public FleaMarketGoalTracker()
    {
        CountEvents<BargainMadeEvent>([TaskType.TRADE_X_TIMES, DailyTaskType.TRADE_X_TIMES], static (_, _) => 1, isOpen);
        CountEvents<BargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS], static (_, one) => one.Items.Count, isOpen);
        CountEvents<BargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS_RARITY], static (goal, one) => one.Items.Count(item => goal.AcceptsRarity(item)), isOpen);
        CountEvents<BargainMadeEvent>([TaskType.TRADE_WITH_X_MATERIAL], static (goal, one) => one.Paid
            .Where(part => part.bargainType == EnumType.MATERIAL && goal.Accepts(part.Currency)).Sum(static part => part.amount), isOpen);
    }
}
