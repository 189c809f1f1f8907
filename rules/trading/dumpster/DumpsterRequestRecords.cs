namespace Vantor;

/// <summary>Opens a bin for one of the prices of this dig.</summary>
public sealed class CollectDumpsterRequest
{
    public int attempt;
    public EnumType currencyType;
    public CurrencyType currencySubType;
}

public class ResponseDumpsterGetInfo : GameResponseBase
{
    public PlayerDumpster? playerDumpster;
}

public class ResponseDumpsterCollect : GameResponseBase
{
    /// <summary>What was in the bin.</summary>
    public DumpsterReward? reward;
    public PlayerDumpster? playerDumpster;
}
