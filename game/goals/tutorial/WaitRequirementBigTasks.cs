namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the Big 5 tasks are unlocked, or those of an auction are completed or collected.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }

    public Type type;

    /// <summary>The number of the auction at the selected pin.</summary>
    public int order;

    protected override bool CheckRequirementIsComplete()
    {
        var record = Player.playerAuctionsBigTasks;
        if (type == Type.UNLOCKED)
            return record.IsBigTasksUnlocked();
        return record.selectedTabBigTasksId.Length > 0 && record.GetPinAuctionBigTasksData(record.selectedTabBigTasksId) is { } set
            && (type == Type.COMPLETE ? order < set.auctionOrder : set.AllCollected(order));
    }
}
