namespace Vantor.Server;

/// <summary>Auctions played, and what they bring.</summary>
public sealed class AuctionGoals : GoalCounts
{
    public AuctionGoals()
    {
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_X], static (_, _) => 1);
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_WIN_X_UNITS], static (_, one) => one.UnitsWon);
        Deed<AuctionFinished>([DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS], static (_, one) => one.Won.Count);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_X], static (goal, one) => IsOfBand(goal, one) ? 1 : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_X_FINISH_1_PLACE], static (goal, one) => IsOfBand(goal, one) && one.Place == 1 ? 1 : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.PLAY_AUCTION_WIN_X_UNITS], static (goal, one) => IsOfBand(goal, one) ? one.UnitsWon : 0, IsBandOpen);
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_RARITY], static (goal, one) => one.Hauled.Count(item => goal.TakesRarity(item)), static goal => TurnsUp(goal, goal.TakesRarity));
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_CATEGORY], static (goal, one) => one.Hauled.Count(item => goal.TakesCategory(item)), static goal => TurnsUp(goal, goal.TakesCategory));
        Deed<AuctionFinished>([TaskType.HAUL_X_ITEMS_STATE], static (goal, one) => one.Hauled.Count(item => goal.TakesCondition(item)));
        Deed<AuctionFinished>([MissionType.GET_X_AUCTION_ITEMS_STATE_Y], static (goal, one) => one.Won.Count(item => goal.TakesCondition(item)));
        Deed<AuctionFinished>([MissionType.PLAY_AUCTION_TYPE_X], static (goal, one) => IsOfType(goal, one) ? 1 : 0);
        Deed<AuctionFinished>([MissionType.EARN_X_SC_AUCTION_TYPE_Y], static (goal, one) => IsOfType(goal, one) ? one.Profit : 0);
        Deed<AuctionFinished>([MissionType.PLAY_AUCTION_ID_X], static (goal, one) => one.PinId == goal.About ? 1 : 0);
    }

    static GameplayPinData? PinOf(Goal goal, AuctionFinished auction) => goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(auction.PinId);

    /// <summary>A kind of pin, and perhaps a kind of investment.</summary>
    static bool IsOfType(Goal goal, AuctionFinished auction) => PinOf(goal, auction) is { } pin && goal.Takes(pin.mapPinType)
        && (goal.Parameters is not [_, { Length: > 0 } and not "NONE" and var tracking, ..] || pin.trackingId == tracking);

    static bool IsOfBand(Goal goal, AuctionFinished auction) =>
        goal.About.Length == 0 || PinOf(goal, auction) is { mapPinType: MapPinType.STORAGE } pin && pin.trackingId == goal.About;

    static bool IsBandOpen(Goal goal) => goal.About.Length == 0 || OpenStorages(goal).Any(pin => pin.trackingId == goal.About);

    static IEnumerable<GameplayPinData> OpenStorages(Goal goal) => goal.Settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinsByType(MapPinType.STORAGE)
        .Where(pin => goal.Player.IsOpen(pin, goal.Settings, goal.Now));

    /// <summary>Whether such finds are common enough in the storages that the player can enter.</summary>
    static bool TurnsUp(Goal goal, Func<RuntimeItemData, bool> isMeant)
    {
        const double LeastShare = 0.05;
        var pools = goal.Settings.Get<DatabaseAuctionPoolsScriptable>();
        return OpenStorages(goal).Select(pin => goal.Settings.FindFirstAuction(pin)?.GetDefaultPool(goal.Player.Status.level)).OfType<SettingsPoolSpawnData>()
            .Any(spawn => spawn.pools.Sum(pool => pools.GetPoolById(pool.poolConfigId) is { enabled: true } finds
                ? pool.probability * finds.items.Where(item => isMeant(new() { itemConfigId = item.itemConfigId })).Sum(static item => item.probability) / finds.items.Sum(static item => item.probability)
                : 0) / spawn.pools.Sum(static pool => pool.probability) >= LeastShare);
    }
}
