namespace Vantor.UI;

/// <summary>Shows a localized text, and updates it when the language changes.</summary>
public sealed class TextBinding : Component
{
    LocalizedText source;
    object?[] arguments = [];

    public Text Target { get; set; } = null!;

    /// <summary>Shows another localized text.</summary>
    public void Set(LocalizedText text, params object?[] values)
    {
        (source, arguments) = (text, values);
        Show();
    }

    public void Set(string table, string key, params object?[] values) => Set(new LocalizedText(table, key), values);

    protected override void OnEnabled()
    {
        StringTables.Changed += Show;
        // the language may have changed while the object was inactive
        Show();
    }

    protected override void OnDisabled() => StringTables.Changed -= Show;

    void Show()
    {
        if (source.key is not null && Enabled)
            Target.Content = source.Get(arguments);
    }
}
