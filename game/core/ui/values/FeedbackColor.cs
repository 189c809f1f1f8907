namespace Vantor.UI;

/// <summary>The tags around a number that give it its colour.</summary>
public record FeedbackColor(string prefix, string sufix)
{
    public static readonly FeedbackColor White = Color(Colour.White);

    public static FeedbackColor Color(Colour colour) => new($"<color={HelperConvertAndFormat.ColorToStringColorHex(colour)}>", "</color>");

    /// <param name="preset">One of the named gradients that texts know.</param>
    public static FeedbackColor Gradient(string preset) => new($"<gradient={preset}>", "</gradient>");
}
