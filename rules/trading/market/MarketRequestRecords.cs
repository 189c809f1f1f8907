using Vantor.UI;

namespace Vantor;

/// <summary>Requests the deals of other players.</summary>
public sealed class NegotiationListRequest : BuildingInteriorRequest
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public FilterData[] filters = [];
}

/// <summary>Offers one of the player's items for sale, or asks for an item that the player wants to buy.</summary>
public sealed class AddNegotiationRequest : BuildingInteriorRequest
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public int slotNumber;
    public CostData negotiationValue = new();
    public string playerItemId = "";
    public string itemConfigId = "";
}

/// <summary>Refers to one of the player's own deals.</summary>
public sealed class NegotiationRequest : BuildingInteriorRequest
{
    public string negotiationId = "";
}

/// <summary>Accepts the deal of another player.</summary>
public sealed class AcceptNegotiationRequest : BuildingInteriorRequest
{
    public string negotiationUserId = "";
    public string negotiationId = "";

    /// <summary>The id of the item that the player buys or hands over.</summary>
    public string playerItemId = "";
}

/// <summary>Adds offers to the market. Only staff can use this.</summary>
public sealed class AddMarketOffersRequest
{
    public NegotiationSaveData[] newOffers = [];
}

public class ResponseGetGlobalMarketNegotiations : GameResponseBase
{
    public PlayerGlobalMarketData playerGlobalMarket = new();
    public NegotiationSaveData[] playerNegotiations = [];

    /// <summary>The ids of the items that the player can ask for.</summary>
    public string[] itemsHistory = [];
}

public class PlayerGlobalMarketData
{
    public string playerBuildingId = "";
    public string userId = "";
    public GlobalMarketSlotSave[] slots = [];
}

public class ResponseGetGlobalMarketTypeNegotiationsList : GameResponseBase
{
    public NegotiationSaveData[] negotiationsList = [];
}

public class ResponsePostAddMarketNegotiation : GameResponseBase
{
    public NegotiationSaveData? marketNegotiation;
}

public class ResponsePostRenewMarketNegotiation : GameResponseBase;

public class ResponsePostRemoveMarketNegotiation : GameResponseBase
{
    public RuntimeItemData? itemData;
}

public class ResponsePostCollectNegotiation : GameResponseBase;

public class ResponsePostAcceptNegotiation : GameResponseBase
{
    /// <summary>True if another player has accepted the deal first.</summary>
    public bool negotiationFailed;
    public RuntimeItemData? itemData;
}
