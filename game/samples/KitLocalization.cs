namespace Vantor.UI.Kit;

/// <summary>Returns the texts of the kit page, which exist in all languages.</summary>
static class KitLocalization
{
    public static string Say(string key, params ReadOnlySpan<object?> values) => new LocalizedText(Texts.Kit, key).Get(values);
}
