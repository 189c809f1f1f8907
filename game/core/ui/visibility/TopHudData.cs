namespace Vantor.RuntimeData;

/// <summary>Where each currency is shown in the top bar, so that rewards can fly there.</summary>
public class TopHudData
{
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];
}
