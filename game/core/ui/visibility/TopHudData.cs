namespace Vantor.RuntimeData;

/// <summary>The place of each currency in the top bar, to which rewards fly.</summary>
public class TopHudData
{
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];
}
