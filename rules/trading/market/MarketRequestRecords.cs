using Vantor.UI;

namespace Vantor;

/// <summary>Asks for other people's deals of one kind.</summary>
public sealed class NegotiationListRequest : BuildingInsideRequest
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public FilterData[] filters = [];
}

/// <summary>Offers an item of the player's, or names a kind that he looks for.</summary>
public sealed class AddNegotiationRequest : BuildingInsideRequest
{
    public TypeNegotiation negotiationType = TypeNegotiation.NONE;
    public int slotNumber;
    public CostData negotiationValue = new();
    public string playerItemId = "";
    public string itemConfigId = "";
}

/// <summary>Names one of the player's own deals.</summary>
public sealed class NegotiationRequest : BuildingInsideRequest
{
    public string negotiationId = "";
}

/// <summary>Agrees to somebody else's deal.</summary>
public sealed class AcceptNegotiationRequest : BuildingInsideRequest
{
    public string negotiationUserId = "";
    public string negotiationId = "";

    /// <summary>What is bought, or what the player delivers.</summary>
    public string playerItemId = "";
}

/// <summary>Offers that the staff puts on the market.</summary>
public sealed class AddMarketOffersRequest
{
    public NegotiationSaveData[] newOffers = [];
}

public class ResponseGetGlobalMarketNegotiations : GameResponseBase
{
    public PlayerGlobalMarketData playerGlobalMarket = new();
    public NegotiationSaveData[] playerNegotiations = [];

    /// <summary>The kinds that the player can ask for.</summary>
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
    /// <summary>Somebody else was faster.</summary>
    public bool negotiationFailed;
    public RuntimeItemData? itemData;
}
