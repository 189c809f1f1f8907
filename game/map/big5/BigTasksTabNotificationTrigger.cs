namespace Vantor.Notifications;

/// <summary>
/// Badge on the tab of a Big 5 collection. It shows the number of rewards that can be collected. If there are none, it shows the number of new tasks.
/// </summary>
public sealed class BigTasksTabNotificationTrigger : NotificationWithNumberTriggerComponent
{
    public string pinId = "";

    protected override int GetNotificationAmount()
    {
        var tasks = GameData.Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(pinId)?.bigTasks ?? [];
        var rewardCount = tasks.Count(static task => task.CanCollect());
        return rewardCount > 0 ? rewardCount : tasks.Count(static task => task.IsNew());
    }
}
