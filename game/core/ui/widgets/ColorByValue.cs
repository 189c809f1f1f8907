namespace Vantor.UI;

/// <summary>Returns a colour for each range of values.</summary>
public class ColorByValue : Component
{
    public ColorByValueSettings[] colorSettingsArray = [];

    public Colour GetColorForValue(float value)
    {
        foreach (var (color, valueCheck) in colorSettingsArray)
            if (valueCheck >= value)
                return color;
        return colorSettingsArray[^1].color;
    }

    /// <param name="valueCheck">The highest value with this colour.</param>
    public record struct ColorByValueSettings(Colour color, float valueCheck);
}
