namespace Vantor;

/// <summary>Base class for requests about one slot of a pawnshop.</summary>
public class PawnshopSlotRequestBase : BuildingInteriorRequestBase
{
    public int slotNumber;
}

/// <summary>Puts an item from the player's inventory up for sale in the pawnshop.</summary>
public sealed class AddPawnshopItemRequest : PawnshopSlotRequestBase
{
    public string playerItemId = "";

    /// <summary>The stage of the tutorial that the player is in.</summary>
    public TutorialStageType ftue;
}

/// <summary>Takes an item back from the pawnshop. The player pays for this in the given currency, or by watching an ad.</summary>
public sealed class RemovePawnshopItemRequest : PawnshopSlotRequestBase
{
    public CurrencyType currencySubType;
}

/// <summary>Skips the waiting time until the next buyer comes. The player pays with an ad or with hard currency (gems).</summary>
public sealed class HurryUpPawnshopRequest : PawnshopSlotRequestBase
{
    public bool boughtAD;
}

public sealed class AcceptPawnshopOfferRequest : PawnshopSlotRequestBase
{
    public string offerId = "";
}

public sealed class RentPawnshopSlotRequest : BuildingInteriorRequestBase
{
    /// <summary>The id of the place in the game at which the player has watched the ad.</summary>
    public string adControlId = "";
}
