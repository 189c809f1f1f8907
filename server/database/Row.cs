namespace Vantor.Server;

/// <summary>A piece of a player's state as the database keeps it: a record, or one entry of its list.</summary>
/// <param name="Id">Empty for the record itself.</param>
/// <param name="Json">Null when it is gone.</param>
public readonly record struct Row(string Block, string Id, byte[]? Json);
