namespace Vantor.Events;

/// <summary>Centres the map on a pin, known by its auction or id.</summary>
/// <param name="enterPin">Also opens it.</param>
public record TriggerFocusMapPin(
    string? auctionId = null, string? pinId = null, bool immediate = false, bool enterPin = false, Action? callback = null) : GameEvent;
