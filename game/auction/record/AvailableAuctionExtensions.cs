namespace Vantor;

/// <summary>Finds the auctions that the player could enter now.</summary>
public static class AvailableAuctionExtensions
{
    extension(DatabaseAuctionsScriptable auctions)
    {
        /// <summary>Returns the auctions that the available pins on the map offer. An auction that two pins offer is returned twice.</summary>
        /// <param name="includeFTUE">True includes the auctions of a new player's first tutorials.</param>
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
