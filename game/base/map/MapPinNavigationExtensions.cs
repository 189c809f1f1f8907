namespace Vantor;

/// <summary>Takes the player to the map.</summary>
public static class MapPinNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Goes to a pin, given by its ID or by an auction that it offers. Without either, it only opens the map.</summary>
        public static void GoToGameplayPin(string? auctionId, string? pinId, bool immediate = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(auctionId, pinId, immediate, enterPin, callback));
    }
}
