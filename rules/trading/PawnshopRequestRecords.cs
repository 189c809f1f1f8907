namespace Vantor;

/// <summary>Names a place on the counter of a pawnshop.</summary>
public class PawnshopSlotRequest : BuildingInsideRequest
{
    public int slotNumber;
}

/// <summary>Lays an item of the storage on the counter.</summary>
public sealed class AddPawnshopItemRequest : PawnshopSlotRequest
{
    public string playerItemId = "";

    /// <summary>What the player is being taught meanwhile.</summary>
    public TutorialStageType ftue;
}

/// <summary>Takes an item back, for a price in one of the currencies.</summary>
public sealed class RemovePawnshopItemRequest : PawnshopSlotRequest
{
    public CurrencyType currencySubType;
}

/// <summary>Calls the next buyer, for an ad or for hard currency.</summary>
public sealed class HurryUpPawnshopRequest : PawnshopSlotRequest
{
    public bool boughtAD;
}

public sealed class AcceptPawnshopOfferRequest : PawnshopSlotRequest
{
    public string offerId = "";
}

public sealed class RentPawnshopSlotRequest : BuildingInsideRequest
{
    /// <summary>Where the ad was watched.</summary>
    public string adControlId = "";
}
