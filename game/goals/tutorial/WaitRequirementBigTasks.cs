namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial.
/// Depending on <see cref="type"/>, the player must have unlocked the Big 5 tasks, completed the tasks for an auction, or collected their rewards.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public Type type;

    /// <summary>The number of the auction whose tasks the condition checks. The auctions of each pin on the map are numbered separately.</summary>
    public int order;

    protected override bool CheckRequirementIsComplete()
    {
        if (type == Type.UNLOCKED)
            return GameData.PlayerBigTasks.IsBigTasksUnlocked();

        var currentTasks = FindTasksOfSelectedPin();
        if (currentTasks is null)
            return false;

        // each auction has its own tasks, which appear when those for the previous auction are completed
        var auctionNumber = order;
        if (type == Type.COMPLETE)
            return currentTasks.auctionOrder > auctionNumber;

        // for UNLOCK_AUCTION, the player must have collected the rewards for all these tasks
        return currentTasks.AllCollected(auctionNumber);
    }

    /// <summary>Returns the tasks for the current auction of the map pin that is selected on the page with the Big 5 tasks.</summary>
    static AuctionBigTasksData? FindTasksOfSelectedPin()
    {
        var playerTasks = GameData.PlayerBigTasks;
        var selectedPinId = playerTasks.selectedTabBigTasksId;
        return selectedPinId.Length > 0 ? playerTasks.GetPinAuctionBigTasksData(selectedPinId) : null;
    }

    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }
}
