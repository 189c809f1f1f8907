namespace Vantor.UI;

/// <summary>Shows a localized text, and updates it when the language changes.</summary>
public sealed class LocalizedTextBinding : Component
{
    LocalizedText source;
    object?[] arguments = [];

    public Text TargetText { get; set; } = null!;

    /// <summary>Shows another localized text.</summary>
    public void SetText(LocalizedText text, params object?[] values)
    {
        source = text;
        arguments = values;
        UpdateTarget();
    }

    public void SetText(string table, string key, params object?[] values) => SetText(new LocalizedText(table, key), values);

    protected override void OnEnabled()
    {
        StringTables.TextsChanged += UpdateTarget;
        // the language may have changed while the object was inactive
        UpdateTarget();
    }

    protected override void OnDisabled() => StringTables.TextsChanged -= UpdateTarget;

    void UpdateTarget()
    {
        if (source.key is not null && Enabled)
            TargetText.Content = source.GetText(arguments);
    }
}
