namespace Vantor;

/// <summary>Estimates what a player earns in an average auction. The server uses this to choose the items in the flea market and the dumpster.
/// The benchmarks compare prices and rewards with it.</summary>
public static class AuctionProfitEstimator
{
    /// <summary>The average profit of an auction, as a fraction of the money that the game advises players to have for the bidding.</summary>
    const double ProfitFraction = 0.27;

    /// <summary>The value of one gem, as a fraction of the average profit of an auction.</summary>
    const double GemFraction = 0.1;

    /// <summary>Returns the most expensive auction that a player of this level can enter on the map's main trail.
    /// Other auctions aren't considered.</summary>
    public static SettingsAuctionData GetMostExpensiveAuction(DatabaseAuctionsScriptable auctions, int playerLevel)
    {
        var coastAuctions = auctions.auctions.Where(static auction => auction.IsOnMainTrail);
        var unlockedAuctions = coastAuctions.Where(auction => Math.Max(1, auction.GetLevel()) <= playerLevel);
        return unlockedAuctions.MaxBy(auction => auction.GetSuggestPrice(playerLevel))!;
    }

    /// <summary>Returns the average profit, in coins, of the most expensive auction that a player of this level can enter.</summary>
    public static double EstimateCoinProfitPerAuction(DatabaseAuctionsScriptable auctions, int playerLevel) =>
        ProfitFraction * GetMostExpensiveAuction(auctions, playerLevel).GetSuggestPrice(playerLevel);

    /// <summary>Returns how many coins one gem is worth for a player of this level.</summary>
    public static double EstimateCoinValueOfGem(DatabaseAuctionsScriptable auctions, int playerLevel) =>
        GemFraction * EstimateCoinProfitPerAuction(auctions, playerLevel);
}
