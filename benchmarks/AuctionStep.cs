namespace Bench;

/// <summary>An auction as somebody of this level finds it.</summary>
sealed record AuctionStep(SettingsAuctionData Auction, int Level)
{
    public int Money => Auction.GetSuggestPrice(Level);

    public int Energy => Auction.entrances[0].cost[0].price;

    /// <summary>An auction from its own level on, and again from each on which dearer lots begin.</summary>
    public static IEnumerable<AuctionStep> Of(SettingsAuctionData auction) => auction.defaultPoolSpawn.Where(static step => step.suggestPrice > 0)
        .Select(step => new AuctionStep(auction, step.minLevel)).Prepend(new(auction, Math.Max(1, auction.GetLevel())));

    /// <summary>The dearest lots on the road that a level opens.</summary>
    public static AuctionStep OfRoad(Settings settings, int level) => new(AverageAuction.GetDearest(settings.Get<DatabaseAuctionsScriptable>(), level), level);
}
