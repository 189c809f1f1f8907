namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial.
/// Depending on <see cref="type"/>, the player must have unlocked the Big 5 tasks, completed the tasks for an auction, or collected their rewards.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public Type type;

    /// <summary>The number of the auction whose tasks the condition checks. The auctions of each pin on the map are numbered separately.</summary>
    public int order;

    /// <summary>Checks the condition. If it is about an auction, checks the tasks of the pin that is selected on the page with the Big 5 tasks.</summary>
    protected override bool CheckRequirementIsComplete()
    {
        var playerTasks = GameData.PlayerBigTasks;
        if (type == Type.UNLOCKED)
            return playerTasks.IsBigTasksUnlocked();

        var selectedPinId = playerTasks.selectedTabBigTasksId;
        if (selectedPinId.Length == 0)
            return false;

        var tasksOfPin = playerTasks.GetPinAuctionBigTasksData(selectedPinId);
        if (tasksOfPin is null)
            return false;

        // a pin has tasks for only one auction at a time, and auctionOrder is the number of this auction
        if (type == Type.COMPLETE)
            return tasksOfPin.auctionOrder > order;
        return tasksOfPin.AllCollected(order);
    }

    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }
}
