namespace Vantor.Web;

/// <summary>Base class of the answers about the pawnshop. Each contains the complete pawnshop.</summary>
public class GetPawnshopResponse : GameResponseBase
{
    public PlayerPawnshopSaveDate? playerPawnshop;
}

public class ResponsePostAddItemPawnshop : GetPawnshopResponse
{
    /// <summary>The item that was added. Null if this was no longer possible.</summary>
    public RuntimeItemData? addedItem;
}

public class ResponsePostRemoveItemPawnshop : GetPawnshopResponse
{
    public RuntimeItemData? removedItem;
}

public class ResponsePostHurryUpPawnshop : GetPawnshopResponse;

public class ResponsePostAcceptOfferPawnshop : GetPawnshopResponse
{
    /// <summary>The accepted offer. Null if it was no longer available.</summary>
    public PawnshopOfferData? pawnshopOfferSlot;
}

public class ResponsePostBuySlotPawnshop : GetPawnshopResponse;

public class PostPawnshopRentSlotResponse : GetPawnshopResponse;
