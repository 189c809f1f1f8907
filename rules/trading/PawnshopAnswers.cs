namespace Vantor.Web;

/// <summary>Every answer about the pawnshop carries all of its record.</summary>
public class GetPawnshopResponse : GameResponseBase
{
    public PlayerPawnshopSaveDate? playerPawnshop;
}

public class ResponsePostAddItemPawnshop : GetPawnshopResponse
{
    /// <summary>None when it could not be laid down any more.</summary>
    public RuntimeItemData? addedItem;
}

public class ResponsePostRemoveItemPawnshop : GetPawnshopResponse
{
    public RuntimeItemData? removedItem;
}

public class ResponsePostHurryUpPawnshop : GetPawnshopResponse;

public class ResponsePostAcceptOfferPawnshop : GetPawnshopResponse
{
    /// <summary>The offer that was taken; none when it was no longer on the table.</summary>
    public PawnshopOfferData? pawnshopOfferSlot;
}

public class ResponsePostBuySlotPawnshop : GetPawnshopResponse;

public class PostPawnshopRentSlotResponse : GetPawnshopResponse;
