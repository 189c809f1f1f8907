namespace Vantor;

/// <summary>Takes the player to the map. If the player is inside a building, the map opens after the player has left it.</summary>
public static class MapPinNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Opens the map. The map itself decides which part it shows first.</summary>
        public static void GoToMap(bool skipsAnimation = false) => HelperCore.GoToGameplayPin(auctionId: null, pinId: null, skipsAnimation);

        /// <summary>Opens the map and moves to the pin with this ID. Null only opens the map.</summary>
        /// <param name="enterPin">True also opens the pin.</param>
        public static void GoToMapPin(string? pinId, bool skipsAnimation = false, bool enterPin = false, Action? callback = null) =>
            HelperCore.GoToGameplayPin(auctionId: null, pinId, skipsAnimation, enterPin, callback);

        /// <summary>Opens the map and moves to the pin at which this auction takes place. Null only opens the map.</summary>
        /// <param name="enterPin">True also opens the pin.</param>
        public static void GoToAuctionPin(string? auctionId, bool skipsAnimation = false, bool enterPin = false, Action? callback = null) =>
            HelperCore.GoToGameplayPin(auctionId, pinId: null, skipsAnimation, enterPin, callback);

        /// <summary>Opens the map and moves to the pin with this ID, or to the pin of this auction. If both IDs are null, only opens the map.</summary>
        public static void GoToGameplayPin(string? auctionId, string? pinId, bool skipsAnimation = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(auctionId, pinId, skipsAnimation, enterPin, callback));
    }
}
