namespace Vantor.RuntimeData;

/// <summary>The places on the screen to which rewards fly, by currency. Most of them are in the top bar.</summary>
public class TopHudData
{
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];
}
