namespace Vantor.Server;

/// <summary>Updates goals that count the player's exchanges at the flea market, or the goods that the player gives in them.</summary>
public sealed class FleaMarketGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> hasFleaMarket = HasBuilding(BuildingType.FLEAMARKET);

    public FleaMarketGoalTracker()
    {
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_X_TIMES, DailyTaskType.TRADE_X_TIMES], static (_, _) => 1, hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS], static (_, one) => one.PaidItems.Count, hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS_RARITY],
            static (goal, one) => one.PaidItems.Count(item => goal.AcceptsRarity(item)), hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_MATERIAL], static (goal, one) => one.PaidGoods
            .Where(part => part.bargainType == EnumType.MATERIAL && goal.AcceptsValue(part.Currency)).Sum(static part => part.amount), hasFleaMarket);
    }
}
