namespace Vantor.UI.Kit;

/// <summary>The words of the kit page, which so tries its parts in every language.</summary>
static class KitTexts
{
    public static string Say(string key, params ReadOnlySpan<object?> values) => new LocalizedText(Texts.Kit, key).Get(values);
}
