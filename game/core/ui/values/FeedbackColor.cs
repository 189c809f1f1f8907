namespace Vantor.UI;

/// <summary>Text tags that colour the number between them.</summary>
public record FeedbackColor(string prefix, string sufix)
{
    public static readonly FeedbackColor White = Color(Colour.White);

    public static FeedbackColor Color(Colour colour) => new($"<color={HelperConvertAndFormat.ColorToStringColorHex(colour)}>", "</color>");

    /// <param name="preset">Name of a gradient that texts support.</param>
    public static FeedbackColor Gradient(string preset) => new($"<gradient={preset}>", "</gradient>");
}
