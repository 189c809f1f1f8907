namespace Vantor.Server;

/// <summary>Reported when the player has moved an item from the storage to a collection.</summary>
public sealed record CollectionItemPlacedEvent(string CollectionId, string ItemId) : PlayerEvent;

public sealed record CollectionCompletedEvent(string CollectionId, int Times) : PlayerEvent;
