namespace Vantor;

/// <summary>What an auction brings to somebody who bids sensibly. Prices and rewards everywhere are measured by it.</summary>
public static class AverageAuction
{
    /// <summary>Of the money with which one comes.</summary>
    const double GainShare = 0.27;

    /// <summary>Of an auction's earnings: what a gem is worth.</summary>
    const double GemShare = 0.1;

    /// <summary>Coins that the dearest lots on the road bring that this level opens.</summary>
    public static double GetEarnings(DatabaseAuctionsScriptable auctions, int level) =>
        GainShare * auctions.auctions.Where(auction => auction.IsOnRoad && Math.Max(1, auction.GetLevel()) <= level).Max(auction => auction.GetSuggestPrice(level));

    public static double GetCoinsPerGem(DatabaseAuctionsScriptable auctions, int level) => GemShare * GetEarnings(auctions, level);
}
