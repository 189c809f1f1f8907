namespace Vantor.Server;

/// <summary>Updates goals that count the player's exchanges at the flea market, or the goods that the player gives in them.</summary>
public sealed class FleaMarketGoalTracker : GoalTracker
{
    static readonly Func<Goal, bool> hasFleaMarket = HasBuilding(BuildingType.FLEAMARKET);

    public FleaMarketGoalTracker()
    {
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_X_TIMES, DailyTaskType.TRADE_X_TIMES], static (_, _) => 1, canProgress: hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS], static (_, bargain) => bargain.PaidItems.Count, canProgress: hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_ITEMS_RARITY],
            static (goal, bargain) => bargain.PaidItems.Count(goal.AcceptsRarity), canProgress: hasFleaMarket);
        CountEvents<FleaMarketBargainMadeEvent>([TaskType.TRADE_WITH_X_MATERIAL], CountPaidMaterial, canProgress: hasFleaMarket);
    }

    /// <summary>Returns how much the player has paid of the material that the goal names.</summary>
    static long CountPaidMaterial(Goal goal, FleaMarketBargainMadeEvent bargain) =>
        bargain.PaidGoods.Where(entry => entry.bargainType == EnumType.MATERIAL && goal.AcceptsValue(entry.Currency)).Sum(static entry => entry.amount);
}
