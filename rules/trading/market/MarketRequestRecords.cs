using Vantor.UI;

namespace Vantor;

/// <summary>Requests the deals that other players offer on the global market.</summary>
public sealed class ListDealsRequest : BuildingInteriorRequestBase
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public FilterData[] filters = [];
}

/// <summary>Creates a deal on the global market: the player sells an item, or asks for an item to buy.</summary>
public sealed class AddDealRequest : BuildingInteriorRequestBase
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public int slotNumber;
    public CostData negotiationValue = new();
    public string playerItemId = "";
    public string itemConfigId = "";
}

/// <summary>Renews, removes or collects one of the player's own deals.</summary>
public sealed class RenewRemoveOrCollectDealRequest : BuildingInteriorRequestBase
{
    public string negotiationId = "";
}

/// <summary>Accepts a deal that another player offers on the global market.</summary>
public sealed class AcceptDealRequest : BuildingInteriorRequestBase
{
    public string negotiationUserId = "";
    public string negotiationId = "";

    /// <summary>The id of the individual item that one player sells to the other.</summary>
    public string playerItemId = "";
}

/// <summary>Adds deals to the global market. Only employees can use this.</summary>
public sealed class AddMarketOffersRequest
{
    public NegotiationSaveData[] newOffers = [];
}

public class ResponseGetGlobalMarketNegotiations : GameResponseBase
{
    public PlayerGlobalMarketData playerGlobalMarket = new();
    public NegotiationSaveData[] playerNegotiations = [];

    /// <summary>The ids of all tradable item types that the player has discovered so far. The player can ask other players for such items.</summary>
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
