namespace Vantor.Server;

/// <summary>One row of the database. It holds either a record, or one entry of the record's list.</summary>
/// <param name="Block">The name under which the record is stored.</param>
/// <param name="Id">The id of the list entry; empty for the record itself.</param>
/// <param name="Json">The content as JSON; null deletes the row.</param>
public readonly record struct DatabaseRow(string Block, string Id, byte[]? Json);
