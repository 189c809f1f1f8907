namespace Vantor.Web;

/// <summary>A response with the complete state of the pawnshop. Responses that contain more data are derived from this class.</summary>
public class GetPawnshopResponse : GameResponseBase
{
    public PlayerPawnshopSaveDate? playerPawnshop;
}

public class ResponsePostAddItemPawnshop : GetPawnshopResponse
{
    /// <summary>The item that the player has put up for sale. It is null if this was no longer possible.</summary>
    public RuntimeItemData? addedItem;
}

public class ResponsePostRemoveItemPawnshop : GetPawnshopResponse
{
    public RuntimeItemData? removedItem;
}

public class ResponsePostHurryUpPawnshop : GetPawnshopResponse;

public class ResponsePostAcceptOfferPawnshop : GetPawnshopResponse
{
    /// <summary>The offer that the player has accepted. It is null if the offer was no longer available.</summary>
    public PawnshopOfferData? pawnshopOfferSlot;
}

public class ResponsePostBuySlotPawnshop : GetPawnshopResponse;

public class PostPawnshopRentSlotResponse : GetPawnshopResponse;
