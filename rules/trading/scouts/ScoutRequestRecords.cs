namespace Vantor;

/// <summary>Hires a scout, who makes the items of a collection or category appear more often.</summary>
public sealed class HireScoutRequest
{
    public ScoutType scoutType;
    public string scoutSubType = "";
}

/// <summary>Starts the exchange of one of the player's items for another one.</summary>
public sealed class StartItemExchangeRequest
{
    public string playerItemId = "";
}

/// <summary>Pays for one of two things: a shorter wait for an exchanged item or, if <see cref="currencySubType"/> is NONE, a better item.</summary>
public sealed class HurryUpItemExchangeRequest
{
    public CurrencyType currencySubType;
}

public class ResponseBuyScoutCollector : GameResponseBase
{
    public DropRateBuffData? playerDropRateBuff;
}

public class ResponseScoutItemExchange : GameResponseBase
{
    public ScoutItemInfo? playerItemExchangeRequest;
}

/// <summary>The server's data about an exchange, in which a scout takes one of the player's items and brings another one.</summary>
public class ScoutItemInfo : RuntimeData.TradeItemData;
