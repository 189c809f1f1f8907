namespace Vantor;

/// <summary>Hires a scout to search for the items of a collection or category.</summary>
public sealed class BuyScoutRequest
{
    public ScoutType scoutType;
    public string scoutSubType = "";
}

/// <summary>Hands over an item to exchange it for another one.</summary>
public sealed class StartExchangeRequest
{
    public string playerItemId = "";
}

/// <summary>Ends the waiting time for an exchange with hard currency or an ad. With NONE, it pays for a better item instead.</summary>
public sealed class HurryExchangeRequest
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
