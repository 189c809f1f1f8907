namespace Vantor.UI.Kit;

/// <summary>Returns the translated texts of the sample page of the interface kit.</summary>
static class KitLocalization
{
    public static string GetUiKitText(string key, params ReadOnlySpan<object?> values) => new LocalizedText(TextTables.UiKit, key).GetText(values);
}
