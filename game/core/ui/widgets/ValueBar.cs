namespace Vantor;

/// <summary>Shows a value and its total, as a text and as a bar.</summary>
public class ValueBar : Component
{
    public Text text = null!;
    public Image? fillImage;
    public FillBar? fillBar;

    /// <summary>Returns the text with the placeholders {0} for the value and {1} for the total.</summary>
    public Func<string> format = static () => StringTables.Get(TextTables.Common, "value_of_max");

    string? shownSubject;

    /// <summary>Empties the bar if the next values belong to another thing than the previous ones. Otherwise, it would move there from the old value.</summary>
    /// <param name="subject">The id of the thing whose values are set next.</param>
    /// <returns>True if the bar was emptied.</returns>
    public bool ResetForNewSubject(string subject)
    {
        if (subject == shownSubject)
            return false;

        fillBar?.ResetBar();
        shownSubject = subject;
        return true;
    }

    /// <summary>Shows a value as a text, and as the filled part of the bar.</summary>
    /// <param name="showMax">True if the text also contains the total.</param>
    /// <param name="force">True if the bar jumps to the value instead of moving to it.</param>
    public void SetValues(int currentValue, int totalValue, bool showMax = true, bool force = false)
    {
        text.Content = showMax ? GetTextWithTotal(currentValue, totalValue) : HelperConvertAndFormat.FormatNumber(currentValue);

        var fraction = totalValue == 0 ? 0 : (float)currentValue / totalValue;
        fillBar?.SetTargetFillValue(fraction, force);
        if (fillImage is not null)
            fillImage.FillFraction = fraction;
    }

    string GetTextWithTotal(int currentValue, int totalValue)
    {
        var textWithPlaceholders = format();
        return TextFormat.FillPlaceholders(
            textWithPlaceholders, HelperConvertAndFormat.FormatNumber(currentValue), HelperConvertAndFormat.FormatNumber(totalValue));
    }

    public bool FillIsComplete() => fillBar?.FillIsComplete() ?? fillImage?.FillFraction == 1;
}
