namespace Vantor.Server;

public static class MapPinExtensions
{
    extension(Settings settings)
    {
        /// <summary>Returns the first auction of a map pin; null if the pin has no auctions.</summary>
        public SettingsAuctionData? FindDefaultAuction(GameplayPinData pin)
        {
            var firstAuction = pin.GetAuctionByOrder(1).Auction;
            return firstAuction is null ? null : settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(firstAuction.auctionId);
        }
    }

    extension(Player player)
    {
        /// <summary>Returns the player's progress at a map pin. Creates it if there is none yet.</summary>
        public MapPinStateData GetOrAddPinState(string pinId)
        {
            var gameplayData = player.Get<PlayerGameplayData>();
            var existingState = gameplayData.GetMapPinStateData(pinId);
            if (existingState is not null)
                return existingState;

            var newState = new MapPinStateData { pinId = pinId };
            gameplayData.AddMapPinStateData(newState);
            return newState;
        }
    }
}
