namespace Vantor.Server;

/// <summary>Updates goals about played auctions, and about the storage units, items and money that the player has won there.</summary>
public sealed class AuctionGoalTracker : GoalTracker
{
    public AuctionGoalTracker()
    {
        CountAuctionResults(DailyTaskType.PLAY_AUCTION_X, static (_, _) => 1);
        CountAuctionResults(DailyTaskType.PLAY_AUCTION_WIN_X_UNITS, static (_, auction) => auction.UnitsWon);
        CountAuctionResults(DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS, static (_, auction) => auction.WonItems.Count);
        CountAuctionResults(MissionType.GET_X_AUCTION_ITEMS_STATE_Y, static (goal, auction) => auction.WonItems.Count(goal.AcceptsCondition));

        CountAuctionResults(MissionType.PLAY_AUCTION_TYPE_X, static (goal, auction) => IsAtTargetPinType(goal, auction) ? 1 : 0);
        CountAuctionResults(MissionType.EARN_X_SC_AUCTION_TYPE_Y, static (goal, auction) => IsAtTargetPinType(goal, auction) ? auction.Profit : 0);
        CountAuctionResults(MissionType.PLAY_AUCTION_ID_X, static (goal, auction) => auction.PinId == goal.TargetName ? 1 : 0);

        CountResultsAtTargetStorage(TaskType.PLAY_AUCTION_X, static _ => 1);
        CountResultsAtTargetStorage(TaskType.PLAY_AUCTION_WIN_X_UNITS, static auction => auction.UnitsWon);
        CountResultsAtTargetStorage(TaskType.PLAY_AUCTION_X_FINISH_1_PLACE, static auction => HasHighestProfit(auction) ? 1 : 0);

        CountAuctionResults(TaskType.HAUL_X_ITEMS_RARITY, static (goal, auction) => auction.HauledItems.Count(goal.AcceptsRarity),
            canProgress: CanFindItemsOfTargetRarity);
        CountAuctionResults(TaskType.HAUL_X_ITEMS_CATEGORY, static (goal, auction) => auction.HauledItems.Count(goal.AcceptsCategory),
            canProgress: CanFindItemsOfTargetCategory);
        CountAuctionResults(TaskType.HAUL_X_ITEMS_STATE, static (goal, auction) => auction.HauledItems.Count(goal.AcceptsCondition),
            canProgress: CanFindItemsInTargetState);
    }

    /// <summary>Lets each finished auction add an amount to goals of this kind.</summary>
    void CountAuctionResults(Enum kind, Func<Goal, AuctionFinishedEvent, long> getAmount, Func<Goal, bool>? canProgress = null) =>
        CountEvents<AuctionFinishedEvent>([kind], getAmount, canProgress);

    /// <summary>Lets each finished auction at the storage that a goal names add an amount to this goal.</summary>
    void CountResultsAtTargetStorage(TaskType kind, Func<AuctionFinishedEvent, long> getAmount) => CountAuctionResults(kind,
        (goal, auction) => IsAtTargetStorage(goal, auction) ? getAmount(auction) : 0,
        canProgress: CanEnterTargetStorage);

    static bool HasHighestProfit(AuctionFinishedEvent auction) => auction.ProfitRankAmongBidders == 1 && auction.Profit > 0;

    /// <summary>Returns whether auctions contain enough items of the rarity that the goal names.</summary>
    static bool CanFindItemsOfTargetRarity(Goal goal) => goal.CanFindItems(goal.AcceptsRarity, GoalFeasibilityExtensions.MinSuitableItemsPerAuction);

    /// <summary>Returns whether auctions contain enough items of the category that the goal names.</summary>
    static bool CanFindItemsOfTargetCategory(Goal goal) =>
        goal.CanFindItems(goal.AcceptsCategory, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);

    /// <summary>Returns whether auctions contain enough items in the state that the goal names. If it names no state, the result is always true.</summary>
    static bool CanFindItemsInTargetState(Goal goal)
    {
        var state = goal.FindTarget<ItemState>();
        return state is null || goal.CanFindItems(state.Value, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);
    }

    static GameplayPinData? FindPin(Goal goal, AuctionFinishedEvent auction) =>
        goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>Returns whether the auction's map pin has the type that the goal names. If the goal also names a tracking id, such as an item category, the pin
    /// must have that too.</summary>
    static bool IsAtTargetPinType(Goal goal, AuctionFinishedEvent auction)
    {
        var pin = FindPin(goal, auction);
        if (pin is null || !goal.AcceptsValue(pin.mapPinType))
            return false;

        var targetTrackingId = goal.Parameters.ElementAtOrDefault(1);
        var acceptsAllTrackingIds = string.IsNullOrEmpty(targetTrackingId) || targetTrackingId == "NONE";
        return acceptsAllTrackingIds || pin.trackingId == targetTrackingId;
    }

    /// <summary>Returns whether the auction took place at the storage that the goal names. If it names none, all auctions count.</summary>
    static bool IsAtTargetStorage(Goal goal, AuctionFinishedEvent auction)
    {
        if (goal.TargetName.Length == 0)
            return true;

        var pin = FindPin(goal, auction);
        return pin is { mapPinType: MapPinType.STORAGE } && pin.trackingId == goal.TargetName;
    }

    static bool CanEnterTargetStorage(Goal goal) =>
        goal.TargetName.Length == 0 || goal.AccessibleStorageAuctionPins.Any(pin => pin.trackingId == goal.TargetName);
}
