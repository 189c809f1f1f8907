namespace Vantor.UI;

/// <summary>The texts on the badge of a quiz round: its number and the guessed price.</summary>
public class UIGuessThePriceRound : Component
{
    public Text? roundNumberText, valueText;

    public void Fill(int roundNumber, int value, bool includeCurrencyIcon)
    {
        roundNumberText?.Content = roundNumber.ToString(CultureInfo.InvariantCulture);
        valueText?.Content = (includeCurrencyIcon ? "<sprite=0> " : "") + HelperConvertAndFormat.FormatNumber(value);
    }
}
