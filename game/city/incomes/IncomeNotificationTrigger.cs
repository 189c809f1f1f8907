namespace Vantor;

/// <summary>Counts the buildings at whose doors coins wait.</summary>
public class IncomeNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnPostCollectBuilding>(_ => UpdateNotificationState());
    }

    protected override int GetNotificationAmount()
    {
        var now = GameTimeController.GetServerCurrentTime();
        return Containers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingsIncomeData().Count(income => income.CanCollect(now));
    }
}
