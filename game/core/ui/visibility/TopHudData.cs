namespace Vantor.RuntimeData;

/// <summary>The objects that show the player's currencies in the top bar. Rewards fly to them.</summary>
public class TopHudData
{
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];
}
