namespace Vantor.Server;

/// <summary>Purchases for real money.</summary>
public sealed class StoreGoals : GoalCounts
{
    public StoreGoals() => Deed<ProductBought>([DailyTaskType.IAP_PURCHASE_X_TIMES], static (_, one) => one.Product.productCostType == CurrencyType.REAL_MONEY ? 1 : 0);
}
