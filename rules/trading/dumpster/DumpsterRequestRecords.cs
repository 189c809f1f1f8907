namespace Vantor;

/// <summary>Searches a dumpster for a reward. The player pays the price of this attempt in the given currency.</summary>
public sealed class SearchDumpsterRequest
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
    /// <summary>The reward that the player has found in the dumpster.</summary>
    public DumpsterReward? reward;
    public PlayerDumpster? playerDumpster;
}
