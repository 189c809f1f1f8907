namespace Vantor;

/// <summary>Refers to a text by its table and key, for any language.</summary>
public readonly record struct LocalizedText(string table, string key)
{
    public string Get(params ReadOnlySpan<object?> arguments) => TextFormat.Fill(StringTables.Get(table, key), arguments);

    public override string ToString() => Get();
}
