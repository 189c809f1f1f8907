namespace Vantor;

/// <summary>Names a text of the string tables, whatever the language.</summary>
public readonly record struct LocalizedText(string table, string key)
{
    public string Get(params ReadOnlySpan<object?> arguments) => TextFormat.Fill(StringTables.Get(table, key), arguments);

    public override string ToString() => Get();
}
