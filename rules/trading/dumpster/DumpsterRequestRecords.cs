namespace Vantor;

/// <summary>Searches a dumpster, and pays one of the possible prices for it.</summary>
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
    /// <summary>What the player has found in the dumpster.</summary>
    public DumpsterReward? reward;
    public PlayerDumpster? playerDumpster;
}
