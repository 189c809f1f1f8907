namespace Vantor.Server;

/// <summary>Updates goals about played auctions, and about the storage units, items and money that the player has won there.</summary>
public sealed class AuctionGoalTracker : GoalTracker
{
    public AuctionGoalTracker()
    {
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_X], static (_, _) => 1);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_UNITS], static (_, one) => one.UnitsWon);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS], static (_, one) => one.WonItems.Count);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_X], static (goal, one) => IsAtTargetStorage(goal, one) ? 1 : 0, CanEnterTargetStorage);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_X_FINISH_1_PLACE],
            static (goal, one) => IsAtTargetStorage(goal, one) && one is { ProfitRankAmongBidders: 1, Profit: > 0 } ? 1 : 0, CanEnterTargetStorage);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_WIN_X_UNITS],
            static (goal, one) => IsAtTargetStorage(goal, one) ? one.UnitsWon : 0, CanEnterTargetStorage);
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_RARITY], static (goal, one) => one.HauledItems.Count(item => goal.AcceptsRarity(item)),
            static goal => goal.CanFindItems(goal.AcceptsRarity, GoalFeasibilityExtensions.MinSuitableItemsPerAuction));
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_CATEGORY], static (goal, one) => one.HauledItems.Count(item => goal.AcceptsCategory(item)),
            static goal => goal.CanFindItems(goal.AcceptsCategory, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_STATE], static (goal, one) => one.HauledItems.Count(item => goal.AcceptsCondition(item)),
            static goal => goal.FindTarget<ItemState>() is not { } state
                || goal.CanFindItems(state, GoalFeasibilityExtensions.ReducedMinSuitableItemsPerAuction));
        CountEvents<AuctionFinishedEvent>([MissionType.GET_X_AUCTION_ITEMS_STATE_Y],
            static (goal, one) => one.WonItems.Count(item => goal.AcceptsCondition(item)));
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_TYPE_X], static (goal, one) => IsAtTargetPinType(goal, one) ? 1 : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.EARN_X_SC_AUCTION_TYPE_Y], static (goal, one) => IsAtTargetPinType(goal, one) ? one.Profit : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_ID_X], static (goal, one) => one.PinId == goal.TargetName ? 1 : 0);
    }

    static GameplayPinData? FindPin(Goal goal, AuctionFinishedEvent auction) =>
        goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>Returns whether the auction's map pin has the type that the goal names. If the goal also names a tracking id, the pin must have that
    /// too.</summary>
    static bool IsAtTargetPinType(Goal goal, AuctionFinishedEvent auction) => FindPin(goal, auction) is { } pin && goal.AcceptsValue(pin.mapPinType)
        && (goal.Parameters is not [_, { Length: > 0 } and not "NONE" and var tracking, ..] || pin.trackingId == tracking);

    static bool IsAtTargetStorage(Goal goal, AuctionFinishedEvent auction) =>
        goal.TargetName.Length == 0 || FindPin(goal, auction) is { mapPinType: MapPinType.STORAGE } pin && pin.trackingId == goal.TargetName;

    static bool CanEnterTargetStorage(Goal goal) =>
        goal.TargetName.Length == 0 || goal.AccessibleStorageAuctionPins.Any(pin => pin.trackingId == goal.TargetName);
}
