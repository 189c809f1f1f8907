namespace Vantor.Server;

/// <summary>Counts played auctions, and the units, items and money that they bring, towards goals.</summary>
public sealed class AuctionGoals : GoalCounts
{
    public AuctionGoals()
    {
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_X], static (_, _) => 1);
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_WIN_X_UNITS], static (_, one) => one.UnitsWon);
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS], static (_, one) => one.Won.Count);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_X], static (goal, one) => IsOfBand(goal, one) ? 1 : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_X_FINISH_1_PLACE], static (goal, one) => IsOfBand(goal, one) && one is { Place: 1, Profit: > 0 } ? 1 : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_WIN_X_UNITS], static (goal, one) => IsOfBand(goal, one) ? one.UnitsWon : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_RARITY], static (goal, one) => one.Hauled.Count(item => goal.TakesRarity(item)), static goal => goal.IsOften(goal.TakesRarity, StorageFinds.Each));
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_CATEGORY], static (goal, one) => one.Hauled.Count(item => goal.TakesCategory(item)), static goal => goal.IsOften(goal.TakesCategory, StorageFinds.EachOther));
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_STATE], static (goal, one) => one.Hauled.Count(item => goal.TakesCondition(item)),
            static goal => goal.AboutA<ItemState>() is not { } state || goal.IsOften(state, StorageFinds.EachOther));
        Deed<AuctionFinished>([MissionType.GET_X_AUCTION_ITEMS_STATE_Y], static (goal, one) => one.Won.Count(item => goal.TakesCondition(item)));
        Deed<AuctionFinished>([MissionType.PLAY_AUCTION_TYPE_X], static (goal, one) => IsOfType(goal, one) ? 1 : 0);
        Deed<AuctionFinished>([MissionType.EARN_X_SC_AUCTION_TYPE_Y], static (goal, one) => IsOfType(goal, one) ? one.Profit : 0);
        Deed<AuctionFinished>([MissionType.PLAY_AUCTION_ID_X], static (goal, one) => one.PinId == goal.About ? 1 : 0);
    }

    static GameplayPinData? PinOf(Goal goal, AuctionFinished auction) => goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>Returns whether the auction's map pin has the type that the goal names, and also the goal's tracking id if it has one.</summary>
    static bool IsOfType(Goal goal, AuctionFinished auction) => PinOf(goal, auction) is { } pin && goal.Takes(pin.mapPinType)
        && (goal.Parameters is not [_, { Length: > 0 } and not "NONE" and var tracking, ..] || pin.trackingId == tracking);

    static bool IsOfBand(Goal goal, AuctionFinished auction) =>
        goal.About.Length == 0 || PinOf(goal, auction) is { mapPinType: MapPinType.STORAGE } pin && pin.trackingId == goal.About;

    static bool IsBandOpen(Goal goal) => goal.About.Length == 0 || goal.OpenStorages.Any(pin => pin.trackingId == goal.About);
}
