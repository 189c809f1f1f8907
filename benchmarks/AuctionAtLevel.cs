namespace Bench;

/// <summary>An auction for players of a certain level. Its prices grow with the level.</summary>
sealed record AuctionAtLevel(SettingsAuctionData Settings, int Level)
{
    public int SuggestedMoney => Settings.GetSuggestPrice(Level);

    /// <summary>The value that all items should have together, as a multiple of the suggested money. It is lower if there is only one storage unit, so that
    /// the money is enough for it. The tutorial's first auction is an exception, because its rivals bid less.</summary>
    public int ExpectedValueFactor => Settings.unitAmount == 1 && Settings.ftueBiddingConfig is null ? 1 : 2;

    public int EntryEnergy => Settings.entrances[0].cost[0].price;

    /// <summary>Returns the auction for each level at which its prices change, beginning with the level that unlocks it.</summary>
    public static IEnumerable<AuctionAtLevel> GetPriceLevels(SettingsAuctionData auction) =>
        auction.defaultPoolSpawn.Where(static step => step.suggestPrice > 0)
            .Select(step => new AuctionAtLevel(auction, step.minLevel)).Prepend(new(auction, Math.Max(1, auction.GetLevel())));

    /// <summary>Returns the most expensive auction on the main road of the map that a player of this level can enter.</summary>
    public static AuctionAtLevel GetMostExpensiveOnRoad(Settings settings, int level) =>
        new(AuctionProfitEstimator.GetMostExpensiveAuction(settings.Get<DatabaseAuctionsScriptable>(), level), level);
}
