namespace Vantor.Notifications;

/// <summary>Counts on the tab of a collection what can be collected there, or else what is new.</summary>
public sealed class BigTasksTabNotificationTrigger : NotificationWithNumberTriggerComponent
{
    public string pinId = "";

    protected override int GetNotificationAmount()
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var tasks = player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(pinId)?.bigTasks ?? [];
        return tasks.Count(static task => task.CanCollect()) is > 0 and var ready ? ready : tasks.Count(static task => task.IsNew());
    }
}
