namespace Vantor;

/// <summary>Sends a scout out for a collection or a category.</summary>
public sealed class BuyScoutRequest
{
    public ScoutType scoutType;
    public string scoutSubType = "";
}

/// <summary>Hands over an item that is to become another one.</summary>
public sealed class StartExchangeRequest
{
    public string playerItemId = "";
}

/// <summary>Ends the wait for hard currency or an ad; with NONE another item is asked for.</summary>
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

/// <summary>The trade as the server tells it.</summary>
public class ScoutItemInfo : RuntimeData.TradeItemData;
