namespace Vantor.Server;

/// <summary>The player has moved an item from the storage to a collection.</summary>
public sealed record PiecePlaced(string CollectionId, string ItemId) : Fact;

public sealed record CollectionCompleted(string CollectionId, int Times) : Fact;
