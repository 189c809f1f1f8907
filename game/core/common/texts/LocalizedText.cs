namespace Vantor;

/// <summary>Refers to a text by its table and key, for any language.</summary>
public readonly record struct LocalizedText(string table, string key)
{
    public string GetText(params ReadOnlySpan<object?> arguments) => TextFormat.FillPlaceholders(StringTables.Get(table, key), arguments);

    public override string ToString() => GetText();
}
