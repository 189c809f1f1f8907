namespace Vantor.RuntimeData;

/// <summary>The current big tasks for one pin of the map.</summary>
public class AuctionBigTasksData
{
    public string gameplayPinId = "";
    public string bigTasksId = "";

    /// <summary>The number of the pin's auction that these tasks unlock, starting at 1.</summary>
    public int auctionOrder;
    public BigTaskData[] bigTasks = [];

    public BigTaskData? GetTaskByOrder(int order) => Array.Find(bigTasks, task => task.order == order);

    public int GetAmountToComplete() => bigTasks.Count(static task => !task.collected);

    /// <summary>Checks whether the tasks for an auction of this pin are all done and collected.</summary>
    public bool AllCollected(int order) => order < auctionOrder || order == auctionOrder && GetAmountToComplete() == 0;
}
