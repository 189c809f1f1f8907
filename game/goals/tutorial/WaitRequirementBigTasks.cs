namespace Vantor.Tutorial.Requirements;

/// <summary>How far the player is on the way to a great find.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }

    public Type type;

    /// <summary>The auction of the chosen pin that is meant.</summary>
    public int order;

    protected override bool CheckRequirementIsComplete()
    {
        var record = Player.playerAuctionsBigTasks;
        if (type == Type.UNLOCKED)
            return record.IsBigTasksUnlocked();
        return record.selectedTabBigTasksId.Length > 0 && record.GetPinAuctionBigTasksData(record.selectedTabBigTasksId) is { } set && (type == Type.COMPLETE ? order < set.auctionOrder : set.AllCollected(order));
    }
}
