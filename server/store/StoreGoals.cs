namespace Vantor.Server;

/// <summary>Counts purchases with real money, for daily tasks.</summary>
public sealed class StoreGoals : GoalCounts
{
    public StoreGoals() => Deed<ProductBought>([DailyTaskType.IAP_PURCHASE_X_TIMES], static (_, one) => one.Product.productCostType == CurrencyType.REAL_MONEY ? 1 : 0);
}
