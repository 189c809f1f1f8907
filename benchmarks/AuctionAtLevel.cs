namespace Bench;

/// <summary>An auction as a player of the given level meets it: its price range grows with the level.</summary>
sealed record AuctionAtLevel(SettingsAuctionData Auction, int Level)
{
    public int Money => Auction.GetSuggestPrice(Level);

    public int Energy => Auction.entrances[0].cost[0].price;

    /// <summary>Returns the auction at the level that unlocks it, and at each later level from which on its lots are more expensive.</summary>
    public static IEnumerable<AuctionAtLevel> GetSteps(SettingsAuctionData auction) => auction.defaultPoolSpawn.Where(static step => step.suggestPrice > 0)
        .Select(step => new AuctionAtLevel(auction, step.minLevel)).Prepend(new(auction, Math.Max(1, auction.GetLevel())));

    /// <summary>Returns the most expensive auction on the main road of the map that a player of this level can enter.</summary>
    public static AuctionAtLevel GetMainRoadStep(Settings settings, int level) =>
        new(AuctionProfitEstimator.GetMostExpensive(settings.Get<DatabaseAuctionsScriptable>(), level), level);
}
