namespace Vantor;

/// <summary>What an auction brings to somebody who bids sensibly. Prices and rewards everywhere are measured by it.</summary>
public static class AverageAuction
{
    /// <summary>Of the money with which one comes.</summary>
    const double GainShare = 0.27;

    /// <summary>Of an auction's earnings: what a gem is worth.</summary>
    const double GemShare = 0.1;

    /// <summary>The stop of the road with the dearest lots that this level opens.</summary>
    public static SettingsAuctionData GetDearest(DatabaseAuctionsScriptable auctions, int level) =>
        auctions.auctions.Where(auction => auction.IsOnRoad && Math.Max(1, auction.GetLevel()) <= level).MaxBy(auction => auction.GetSuggestPrice(level))!;

    /// <summary>Coins that such lots bring.</summary>
    public static double GetEarnings(DatabaseAuctionsScriptable auctions, int level) => GainShare * GetDearest(auctions, level).GetSuggestPrice(level);

    public static double GetCoinsPerGem(DatabaseAuctionsScriptable auctions, int level) => GemShare * GetEarnings(auctions, level);
}
