namespace Vantor;

/// <summary>Estimates what a player earns in an average auction. Prices and rewards throughout the game are calculated from this.</summary>
public static class AuctionProfitEstimator
{
    /// <summary>The average profit, as a share of the auction's suggested money.</summary>
    const double ProfitShare = 0.27;

    /// <summary>The value of one gem, as a share of the average profit of an auction.</summary>
    const double GemShare = 0.1;

    /// <summary>Returns the auction on the road with the most expensive lots that is open at this level.</summary>
    public static SettingsAuctionData GetMostExpensive(DatabaseAuctionsScriptable auctions, int level) =>
        auctions.auctions.Where(auction => auction.IsOnRoad && Math.Max(1, auction.GetLevel()) <= level).MaxBy(auction => auction.GetSuggestPrice(level))!;

    /// <summary>Returns the average profit, in coins, of the most expensive auction that is open at this level.</summary>
    public static double GetProfit(DatabaseAuctionsScriptable auctions, int level) => ProfitShare * GetMostExpensive(auctions, level).GetSuggestPrice(level);

    public static double GetCoinsPerGem(DatabaseAuctionsScriptable auctions, int level) => GemShare * GetProfit(auctions, level);
}
