namespace Vantor;

/// <summary>Takes the player to the map.</summary>
public static class MapPinNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Opens the map and moves to the pin with this ID, or to the pin of this auction. If both IDs are null, only opens the map.</summary>
        public static void GoToGameplayPin(string? auctionId, string? pinId, bool skipsAnimation = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(auctionId, pinId, skipsAnimation, enterPin, callback));
    }
}
