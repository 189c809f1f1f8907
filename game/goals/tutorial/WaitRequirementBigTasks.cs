namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: the player has unlocked the Big 5 tasks, or has completed or collected those of a certain auction.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public Type type;

    /// <summary>The number of the auction, counted among the auctions of the selected pin on the map.</summary>
    public int order;

    protected override bool CheckRequirementIsComplete()
    {
        var record = Player.playerAuctionsBigTasks;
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
