namespace Vantor.Server;

/// <summary>Reported when the player has moved an item from the storage to a collection.</summary>
public sealed record CollectionItemPlacedEvent(string CollectionId, string ItemConfigId) : PlayerEvent;

public sealed record CollectionCompletedEvent(string CollectionId, int TimesCompleted) : PlayerEvent;
