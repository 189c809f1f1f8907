namespace Vantor.Events;

/// <summary>Centres the map on a pin. The pin is identified by its ID or by one of its auctions.</summary>
/// <param name="enterPin">True also opens the pin.</param>
public record TriggerFocusMapPin(
    string? auctionId = null, string? pinId = null, bool immediate = false, bool enterPin = false, Action? callback = null) : GameEvent;
