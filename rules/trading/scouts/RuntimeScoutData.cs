namespace Vantor.RuntimeData;

/// <summary>What a player's scouts are doing: searching for certain items, and exchanging an item.</summary>
[PlayerRecord("RuntimeScoutData", IsSentWithResponses = true)]
public class RuntimeScoutData
{
    /// <summary>The effect of the current search or, if no scout is searching, of the last one.</summary>
    public DropRateBuffData dropRateBuff = new();

    /// <summary>The exchange of a duplicate item for another one. If it has no dueDateTime, no exchange is in progress.</summary>
    public TradeItemData? playerExchangeRequest = new();
}
