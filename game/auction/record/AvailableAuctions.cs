namespace Vantor;

/// <summary>The auctions to which the player could go now.</summary>
public static class AvailableAuctions
{
    extension(DatabaseAuctionsScriptable auctions)
    {
        /// <summary>Those of all pins that are on the map; one that two pins offer comes twice.</summary>
        /// <param name="includeFTUE">Those of a new player's first hour too.</param>
        public IEnumerable<SettingsAuctionData> GetAvailableAuctions(bool includeFTUE) =>
            from pin in WorldMap.Current.AvailablePins
            from offer in pin.auctionsData
            where offer.auction?.IsPlayable() == true && (includeFTUE || !auctions.ftueAuctionIds.Contains(offer.auctionId))
            select offer.auction;

        public List<SettingsAuctionData> GetAvailableAuctionsWithOneOfItems(IReadOnlyCollection<string> itemConfigIds, int playerLevel, bool includeFTUE) =>
            [.. auctions.GetAvailableAuctions(includeFTUE).Where(auction => auction.HasOneOfItems(itemConfigIds, playerLevel))];

        public bool HasAvailableAuctionWithOneOfItems(IReadOnlyCollection<string> itemConfigIds, int playerLevel, bool includeFTUE) =>
            auctions.GetAvailableAuctions(includeFTUE).Any(auction => auction.HasOneOfItems(itemConfigIds, playerLevel));
    }
}
