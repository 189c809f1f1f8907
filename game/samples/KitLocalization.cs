namespace Vantor.UI.Kit;

/// <summary>Returns the translated texts of the sample page of the interface kit.</summary>
static class KitLocalization
{
    public static string Say(string key, params ReadOnlySpan<object?> values) => new LocalizedText(Texts.Kit, key).Get(values);
}
