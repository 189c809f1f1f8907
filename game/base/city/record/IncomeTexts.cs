namespace Vantor.RuntimeData;

/// <summary>The income of a building or a statue square, as texts for the player and as numbers.</summary>
/// <param name="timeToCollect">For a building, the time between two collections of its income. For a statue square, the time until the next one.</param>
public record IncomeTexts(
    string currentAmount, string collectPerMinute, TimeSpan timeToCollect, DateTime? collectEndDateTime,
    CurrencyType incomeType, int currentAmountValue, int incomePerMinAmount, bool isAtCap)
{
    public const string LOCALIZE_INCOME_KEY = "income";
    public const string TOTAL_CURRENT_INCOME_FORMAT = "{0} {1}/{2}";
    public const string INCOME_PER_MINUTE_FORMAT = "{0}{1}<color=#FB8001>{2}/m</color>";

    public static IncomeTexts Create(CurrencyType type, int perMinute, int current, int maximum,
        DateTime? canCollectAt, int secondsToCollect, bool includeIncomeText)
    {
        var icon = HelperConvertAndFormat.GetTextIcon(type);
        var label = includeIncomeText ? StringTables.Get(TextTables.Common, LOCALIZE_INCOME_KEY) : "";
        var currentText = HelperConvertAndFormat.FormatNumber(current);
        var maximumText = HelperConvertAndFormat.FormatNumber(maximum);
        return new IncomeTexts(
            currentAmount: string.Format(TOTAL_CURRENT_INCOME_FORMAT, icon, currentText, maximumText),
            collectPerMinute: string.Format(INCOME_PER_MINUTE_FORMAT, label, icon, perMinute),
            timeToCollect: TimeSpan.FromSeconds(secondsToCollect),
            collectEndDateTime: canCollectAt,
            incomeType: type,
            currentAmountValue: current,
            incomePerMinAmount: perMinute,
            isAtCap: current >= maximum);
    }
}
