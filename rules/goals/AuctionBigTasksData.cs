namespace Vantor.RuntimeData;

/// <summary>The big tasks that one pin sets now.</summary>
public class AuctionBigTasksData
{
    public string gameplayPinId = "";
    public string bigTasksId = "";

    /// <summary>The auction of the pin that they belong to, from 1.</summary>
    public int auctionOrder;
    public BigTaskData[] bigTasks = [];

    public BigTaskData? GetTaskByOrder(int order) => Array.Find(bigTasks, task => task.order == order);

    public int GetAmountToComplete() => bigTasks.Count(static task => !task.collected);

    /// <summary>Whether nothing stands before an auction of the pin any more.</summary>
    public bool AllCollected(int order) => order < auctionOrder || order == auctionOrder && GetAmountToComplete() == 0;
}
