namespace Vantor.UI;

/// <summary>The number and the price on the badge of a round.</summary>
public class UIGuessThePriceRound : Component
{
    public Text? roundNumberText, valueText;

    public void Fill(int roundNumber, int value, bool includeCurrencyIcon)
    {
        roundNumberText?.Content = roundNumber.ToString(CultureInfo.InvariantCulture);
        valueText?.Content = (includeCurrencyIcon ? "<sprite=0> " : "") + HelperConvertAndFormat.FormatNumber(value);
    }
}
