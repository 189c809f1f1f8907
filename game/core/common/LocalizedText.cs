namespace Vantor;

/// <summary>Names a text of the string tables, whatever the language.</summary>
public readonly record struct LocalizedText(string table, string key);
