namespace Vantor;

/// <summary>Refers to a slot of a pawnshop.</summary>
public class PawnshopSlotRequest : BuildingInteriorRequest
{
    public int slotNumber;
}

/// <summary>Offers an item from the player's inventory in the pawnshop.</summary>
public sealed class AddPawnshopItemRequest : PawnshopSlotRequest
{
    public string playerItemId = "";

    /// <summary>The current stage of the tutorial.</summary>
    public TutorialStageType ftue;
}

/// <summary>Takes an item back from the pawnshop. The player pays for this in the given currency.</summary>
public sealed class RemovePawnshopItemRequest : PawnshopSlotRequest
{
    public CurrencyType currencySubType;
}

/// <summary>Ends the waiting time for the next buyer. The player pays with an ad or hard currency.</summary>
public sealed class HurryUpPawnshopRequest : PawnshopSlotRequest
{
    public bool boughtAD;
}

public sealed class AcceptPawnshopOfferRequest : PawnshopSlotRequest
{
    public string offerId = "";
}

public sealed class RentPawnshopSlotRequest : BuildingInteriorRequest
{
    /// <summary>The id of the place where the player has watched the ad.</summary>
    public string adControlId = "";
}
