namespace Vantor.Server;

/// <summary>Updates daily tasks about purchases with real money.</summary>
public sealed class PurchaseGoalTracker : GoalTracker
{
    public PurchaseGoalTracker() => CountEvents<ProductBoughtEvent>([DailyTaskType.IAP_PURCHASE_X_TIMES],
        static (_, purchase) => purchase.Product.productCostType == CurrencyType.REAL_MONEY ? 1 : 0);
}
