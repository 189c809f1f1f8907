namespace Vantor;

/// <summary>Counts the buildings at whose doors coins wait.</summary>
public class IncomeNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var now = GameTimeController.GetServerCurrentTime();
        return Containers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingsIncomeData().Count(income => income.CanCollect(now));
    }
}
