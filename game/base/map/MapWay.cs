namespace Vantor;

/// <summary>The way to the map.</summary>
public static class MapWay
{
    extension(HelperCore)
    {
        /// <summary>To a pin, known by its id or by an auction that it offers; without either, only to the map.</summary>
        public static void GoToGameplayPin(string? auctionId, string? pinId, bool immediate = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(auctionId, pinId, immediate, enterPin, callback));
    }
}
