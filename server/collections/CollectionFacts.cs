namespace Vantor.Server;

/// <summary>An item of the storage went into a collection.</summary>
public sealed record PiecePlaced(string CollectionId, string ItemId) : Fact;

public sealed record CollectionCompleted(string CollectionId, int Times) : Fact;
