namespace Vantor.Server;

/// <summary>Counts successful bargains at the flea market, and what the player paid for them, for goals.</summary>
public sealed class FleaMarketGoals : GoalCounts
{
    static readonly Func<Goal, bool> isOpen = In(BuildingType.FLEAMARKET);

    public FleaMarketGoals()
    {
        Deed<BargainStruck>([TaskType.TRADE_X_TIMES, DailyTaskType.TRADE_X_TIMES], static (_, _) => 1, isOpen);
        Deed<BargainStruck>([TaskType.TRADE_WITH_X_ITEMS], static (_, one) => one.Items.Count, isOpen);
        Deed<BargainStruck>([TaskType.TRADE_WITH_X_ITEMS_RARITY], static (goal, one) => one.Items.Count(item => goal.TakesRarity(item)), isOpen);
        Deed<BargainStruck>([TaskType.TRADE_WITH_X_MATERIAL], static (goal, one) => one.Paid.Where(part => part.bargainType == EnumType.MATERIAL && goal.Takes(part.Currency)).Sum(static part => part.amount), isOpen);
    }
}
