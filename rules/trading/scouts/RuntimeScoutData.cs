namespace Vantor.RuntimeData;

/// <summary>A player's collector scouts.</summary>
[PlayerRecord("RuntimeScoutData", JoinsAnswers = true)]
public class RuntimeScoutData
{
    /// <summary>The buff that runs, or the last one.</summary>
    public DropRateBuffData dropRateBuff = new();

    /// <summary>The trade of a duplicate item; without a due date none runs.</summary>
    public TradeItemData? playerExchangeRequest = new();
}
