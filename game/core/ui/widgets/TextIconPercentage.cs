namespace Vantor.UI;

/// <summary>Shows a percentage with its sign, and with an icon and a colour for gain or loss.</summary>
public class TextIconPercentage : Component
{
    public Image icon = null!;
    public Text label = null!;
    public Data positive = new(null, Colour.FromHex("34EE00"));
    public Data negative = new(null, Colour.FromHex("FF2C41"));

    public void Set(float value)
    {
        var data = value < 0 ? negative : positive;
        icon.Object.SetActive(value != 0);
        icon.Picture = data.icon;
        label.Tint = value == 0 ? Colour.White : data.color;
        label.Content = HelperConvertAndFormat.FormatPercent($"{GetSign(value)}{MathF.Abs(value)}");
    }

    static string GetSign(float value) => value switch
    {
        < 0 => "-",
        > 0 => "+",
        _ => "±",
    };

    public record struct Data(Picture? icon, Colour color);
}
