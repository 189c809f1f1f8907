namespace Vantor.Server;

/// <summary>Updates goals about played auctions, and about the storage units, items and money that the player has won there.</summary>
public sealed class AuctionGoalTracker : GoalTracker
{
    public AuctionGoalTracker()
    {
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_X], static (_, _) => 1);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_UNITS], static (_, auction) => auction.UnitsWon);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS], static (_, auction) => auction.WonItems.Count);
        CountEvents<AuctionFinishedEvent>([MissionType.GET_X_AUCTION_ITEMS_STATE_Y], static (goal, auction) => auction.WonItems.Count(goal.AcceptsCondition));

        // only some auctions count for these missions
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_TYPE_X], static (goal, auction) => IsAtTargetPinType(goal, auction) ? 1 : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.EARN_X_SC_AUCTION_TYPE_Y],
            static (goal, auction) => IsAtTargetPinType(goal, auction) ? auction.Profit : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_ID_X], static (goal, auction) => auction.PinId == goal.TargetName ? 1 : 0);

        CountAuctionsAtTargetStorage();
        CountHauledItems();
    }

    void CountAuctionsAtTargetStorage()
    {
        CountAtTargetStorage(TaskType.PLAY_AUCTION_X, static _ => 1);
        CountAtTargetStorage(TaskType.PLAY_AUCTION_WIN_X_UNITS, static auction => auction.UnitsWon);
        CountAtTargetStorage(TaskType.PLAY_AUCTION_X_FINISH_1_PLACE,
            static auction => auction.ProfitRankAmongBidders == 1 && auction.Profit > 0 ? 1 : 0);

        void CountAtTargetStorage(TaskType taskType, Func<AuctionFinishedEvent, long> getAmount) => CountEvents<AuctionFinishedEvent>([taskType],
            (goal, auction) => IsAtTargetStorage(goal, auction) ? getAmount(auction) : 0, canProgress: CanEnterTargetStorage);
    }

    /// <summary>Registers goals about won items that the player takes home. They are only given if auctions contain enough suitable items.</summary>
    void CountHauledItems()
    {
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_RARITY], static (goal, auction) => auction.HauledItems.Count(goal.AcceptsRarity),
            canProgress: static goal => goal.CanFindItems(goal.AcceptsRarity, GoalFeasibilityExtensions.MinSuitableItemsPerAuction));

        // these goals are also given if an auction usually contains fewer suitable items
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_CATEGORY], static (goal, auction) => auction.HauledItems.Count(goal.AcceptsCategory),
            canProgress: static goal => goal.CanFindItems(goal.AcceptsCategory, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_STATE], static (goal, auction) => auction.HauledItems.Count(goal.AcceptsCondition),
            canProgress: CanFindItemsInTargetState);
    }

    /// <summary>Returns whether auctions contain enough items in the state that the goal names. If it names no state, the result is always true.</summary>
    static bool CanFindItemsInTargetState(Goal goal)
    {
        var state = goal.FindTarget<ItemState>();
        return state is null || goal.CanFindItems(state.Value, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction);
    }

    static GameplayPinData? FindPin(Goal goal, AuctionFinishedEvent auction) =>
        goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>Returns whether the auction's map pin has the type that the goal names. If the goal also names a tracking id, the pin must have that
    /// too.</summary>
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
