namespace Vantor.RuntimeData;

/// <summary>A player's current big tasks for one pin of the map. Big tasks are long-term goals that unlock an auction at this pin.</summary>
public class AuctionBigTasksData
{
    public string gameplayPinId = "";
    public string bigTasksId = "";

    /// <summary>The tasks in this object unlock the auction with this number. A place on the map has several auctions, numbered from 1.</summary>
    public int auctionOrder;
    public BigTaskData[] bigTasks = [];

    public BigTaskData? GetTaskByOrder(int order) => Array.Find(bigTasks, task => task.order == order);

    public int GetAmountToComplete() => bigTasks.Count(static task => !task.collected);

    /// <summary>Checks whether the player has completed all tasks for an auction of this pin, and collected their rewards.</summary>
    public bool AllCollected(int auctionNumber)
    {
        // the tasks for earlier auctions are already completed
        if (auctionNumber < auctionOrder)
            return true;

        return auctionNumber == auctionOrder && GetAmountToComplete() == 0;
    }
}
