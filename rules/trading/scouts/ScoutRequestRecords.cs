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

/// <summary>Skips the waiting time of an exchange, for hard currency (gems) or an ad.
/// If the currency is NONE, the player pays gems to replace the received item with a better one.</summary>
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

/// <summary>The state of an exchange, as the server sends it.</summary>
public class ScoutItemInfo : RuntimeData.TradeItemData;
