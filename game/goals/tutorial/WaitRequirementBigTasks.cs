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
        var record = GameData.PlayerBigTasks;
        if (type == Type.UNLOCKED)
            return record.IsBigTasksUnlocked();

        if (record.selectedTabBigTasksId.Length == 0)
            return false;

        var selectedSet = record.GetPinAuctionBigTasksData(record.selectedTabBigTasksId);
        if (selectedSet is null)
            return false;

        var hasReachedLaterAuction = selectedSet.auctionOrder > order;
        return type == Type.COMPLETE ? hasReachedLaterAuction : selectedSet.AllCollected(order);
    }

    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }
}
