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
        var record = GameData.Player.playerAuctionsBigTasks;
        if (type == Type.UNLOCKED)
            return record.IsBigTasksUnlocked();

        return record.selectedTabBigTasksId.Length > 0 && record.GetPinAuctionBigTasksData(record.selectedTabBigTasksId) is { } set
            && (type == Type.COMPLETE ? order < set.auctionOrder : set.AllCollected(order));
    }

    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }
}
