namespace Vantor.Notifications;

/// <summary>Badge on a collection's tab: counts the rewards that can be collected, or the new tasks if there are none.</summary>
public sealed class BigTasksTabNotificationTrigger : NotificationWithNumberTriggerComponent
{
    public string pinId = "";

    protected override int GetNotificationAmount()
    {
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        var tasks = player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(pinId)?.bigTasks ?? [];
        return tasks.Count(static task => task.CanCollect()) is > 0 and var ready ? ready : tasks.Count(static task => task.IsNew());
    }
}
