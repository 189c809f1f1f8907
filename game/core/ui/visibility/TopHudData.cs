namespace Vantor.RuntimeData;

/// <summary>What other parts of the game must know about the top bar, such as the places on the screen to which rewards fly.</summary>
public class TopHudData
{
    /// <summary>The places to which rewards fly, by currency. Most of them are in the top bar.</summary>
    public readonly Dictionary<CurrencyType, TopHudElement> topHudElementsDictionary = [];

    /// <summary>
    /// The player's old level, which the top bar shows until the page about the new level has presented it. Null if there is no such page to come.
    /// </summary>
    public int? levelBeforePresentation;
}
