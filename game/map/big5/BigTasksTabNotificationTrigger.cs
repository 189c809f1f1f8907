namespace Vantor.Notifications;

/// <summary>
/// Badge on the tab of a Big 5 collection. It shows the number of rewards that can be collected. If there are none, it shows the number of new tasks.
/// </summary>
public sealed class BigTasksTabNotificationTrigger : NotificationWithNumberTriggerComponent
{
    public string pinId = "";

    protected override int GetNotificationAmount()
    {
        var player = GameData.Player;
        var tasks = player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(pinId)?.bigTasks ?? [];
        return tasks.Count(static task => task.CanCollect()) is > 0 and var collectable ? collectable : tasks.Count(static task => task.IsNew());
    }
}
