namespace Vantor.UI;

/// <summary>Keeps a text on screen in the player's language.</summary>
public sealed class TextBinding : Component
{
    LocalizedText source;
    object?[] arguments = [];

    public Text Target { get; set; } = null!;

    /// <summary>Shows another text of the tables.</summary>
    public void Set(LocalizedText text, params object?[] values)
    {
        (source, arguments) = (text, values);
        Show();
    }

    public void Set(string table, string key, params object?[] values) => Set(new LocalizedText(table, key), values);

    protected override void OnEnabled()
    {
        StringTables.Changed += Show;
        // the language may have changed while it was out of sight
        Show();
    }

    protected override void OnDisabled() => StringTables.Changed -= Show;

    void Show()
    {
        if (source.key is not null && Enabled)
            Target.Content = source.Get(arguments);
    }
}
