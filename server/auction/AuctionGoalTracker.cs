namespace Vantor.Server;

/// <summary>Updates goals about played auctions, and about the storage units, items and money that the player has won there.</summary>
public sealed class AuctionGoalTracker : GoalTracker
{
    public AuctionGoalTracker()
    {
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_X], static (_, _) => 1);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_UNITS], static (_, one) => one.UnitsWon);
        CountEvents<AuctionFinishedEvent>([DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS], static (_, one) => one.Won.Count);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_X], static (goal, one) => IsOfBand(goal, one) ? 1 : 0, IsBandOpen);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_X_FINISH_1_PLACE],
            static (goal, one) => IsOfBand(goal, one) && one is { Place: 1, Profit: > 0 } ? 1 : 0, IsBandOpen);
        CountEvents<AuctionFinishedEvent>([TaskType.PLAY_AUCTION_WIN_X_UNITS], static (goal, one) => IsOfBand(goal, one) ? one.UnitsWon : 0, IsBandOpen);
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_RARITY], static (goal, one) => one.Hauled.Count(item => goal.AcceptsRarity(item)),
            static goal => goal.IsFrequent(goal.AcceptsRarity, GoalAuctionExtensions.OnePerAuction));
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_CATEGORY], static (goal, one) => one.Hauled.Count(item => goal.AcceptsCategory(item)),
            static goal => goal.IsFrequent(goal.AcceptsCategory, GoalAuctionExtensions.OnePerTwoAuctions));
        CountEvents<AuctionFinishedEvent>([TaskType.HAUL_X_ITEMS_STATE], static (goal, one) => one.Hauled.Count(item => goal.AcceptsCondition(item)),
            static goal => goal.GetTarget<ItemState>() is not { } state || goal.IsFrequent(state, GoalAuctionExtensions.OnePerTwoAuctions));
        CountEvents<AuctionFinishedEvent>([MissionType.GET_X_AUCTION_ITEMS_STATE_Y], static (goal, one) => one.Won.Count(item => goal.AcceptsCondition(item)));
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_TYPE_X], static (goal, one) => IsOfType(goal, one) ? 1 : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.EARN_X_SC_AUCTION_TYPE_Y], static (goal, one) => IsOfType(goal, one) ? one.Profit : 0);
        CountEvents<AuctionFinishedEvent>([MissionType.PLAY_AUCTION_ID_X], static (goal, one) => one.PinId == goal.Target ? 1 : 0);
    }

    static GameplayPinData? PinOf(Goal goal, AuctionFinishedEvent auction) =>
        goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>Returns whether the auction's map pin has the type that the goal names. If the goal also names a tracking id, the pin must have that
    /// too.</summary>
    static bool IsOfType(Goal goal, AuctionFinishedEvent auction) => PinOf(goal, auction) is { } pin && goal.Accepts(pin.mapPinType)
        && (goal.Parameters is not [_, { Length: > 0 } and not "NONE" and var tracking, ..] || pin.trackingId == tracking);

    static bool IsOfBand(Goal goal, AuctionFinishedEvent auction) =>
        goal.Target.Length == 0 || PinOf(goal, auction) is { mapPinType: MapPinType.STORAGE } pin && pin.trackingId == goal.Target;

    static bool IsBandOpen(Goal goal) => goal.Target.Length == 0 || goal.OpenStorages.Any(pin => pin.trackingId == goal.Target);
}
