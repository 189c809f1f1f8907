namespace Vantor.Server;

public static class MapPinExtensions
{
    extension(Settings settings)
    {
        public SettingsAuctionData? FindDefaultAuction(GameplayPinData pin) =>
            pin.GetAuctionByOrder(1).Auction is { } offer ? settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(offer.auctionId) : null;
    }

    extension(Player player)
    {
        /// <summary>Returns the player's progress at a map pin. Creates it if there is none yet.</summary>
        public MapPinStateData GetOrAddPinState(string pinId)
        {
            var pins = player.Get<PlayerGameplayData>();
            if (pins.GetMapPinStateData(pinId) is { } known)
                return known;

            var state = new MapPinStateData { pinId = pinId };
            pins.AddMapPinStateData(state);
            return state;
        }
    }
}
