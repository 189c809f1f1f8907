namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial.
/// Depending on <see cref="type"/>, the player must have unlocked the Big 5 tasks, completed the tasks for an auction, or collected their rewards.</summary>
public class WaitRequirementBigTasks : WaitRequirementsBase
{
    public Type type;

    /// <summary>The number of the auction whose tasks the condition checks. The auctions of each pin on the map are numbered separately.</summary>
    public int order;

    protected override bool CheckRequirementIsComplete() => type switch
    {
        Type.UNLOCKED => GameData.PlayerBigTasks.IsBigTasksUnlocked(),
        Type.COMPLETE => AreTasksCompleted(auctionNumber: order),
        _ => AreRewardsCollected(auctionNumber: order),
    };

    /// <summary>Returns whether the player has completed the tasks for an auction. The page then shows the tasks for the next auction.</summary>
    static bool AreTasksCompleted(int auctionNumber) => FindTasksOnPage()?.auctionOrder > auctionNumber;

    /// <summary>Returns whether the player has collected the rewards of all tasks for an auction, which unlocks this auction.</summary>
    static bool AreRewardsCollected(int auctionNumber) => FindTasksOnPage()?.AllCollected(auctionNumber) == true;

    /// <summary>Returns the tasks that the page with the Big 5 tasks shows. Returns null if the player hasn't opened this page yet.</summary>
    static AuctionBigTasksData? FindTasksOnPage()
    {
        var playerTasks = GameData.PlayerBigTasks;
        var shownPinId = playerTasks.selectedTabBigTasksId;
        return shownPinId.Length > 0 ? playerTasks.GetPinAuctionBigTasksData(shownPinId) : null;
    }

    public enum Type
    {
        UNLOCKED = 0,
        COMPLETE = 1,
        UNLOCK_AUCTION = 2,
    }
}
