namespace Vantor.RuntimeData;

/// <summary>The current search and exchange by a player's collectors' scouts.</summary>
[PlayerRecord("RuntimeScoutData", IsSentWithAnswers = true)]
public class RuntimeScoutData
{
    /// <summary>The current bonus, or the last one if it has ended.</summary>
    public DropRateBuffData dropRateBuff = new();

    /// <summary>The exchange of a duplicate item. Without a dueDateTime, no exchange is in progress.</summary>
    public TradeItemData? playerExchangeRequest = new();
}
