namespace Vantor.UI.Kit;

/// <summary>Returns the translated texts of the sample page of the interface kit.</summary>
static class KitLocalization
{
    public static string GetKitText(string key, params ReadOnlySpan<object?> values) => new LocalizedText(TextTables.Kit, key).GetText(values);
}
