namespace Vantor.DailyTasks;

[GoalType(DailyTaskType.IAP_PURCHASE_X_TIMES)]
public sealed class IapPurchaseXTimesDailyTask : DailyTaskBase
{
    public override void GoTo() => Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "", goDirectlyToStore: true));
}
