namespace Vantor.RuntimeData;

/// <summary>The big tasks that one pin sets now.</summary>
public class AuctionBigTasksData
{
    public string gameplayPinId = "";
    public string bigTasksId = "";

    /// <summary>The auction of the pin that they belong to, from 1.</summary>
    public int auctionOrder;
    public BigTaskData[] bigTasks = [];
}
