namespace Vantor.RuntimeData;

/// <summary>The object that shows each currency in the top bar. Rewards fly to it.</summary>
public class TopHudData
{
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];
}
