namespace Vantor;

/// <summary>Base class for requests about one slot of a workshop.</summary>
public class RequestWithWorkshopSlot : BuildingInteriorRequestBase
{
    public int slotNumber;
}

/// <summary>Puts an item from the player's inventory in a slot of a workshop.</summary>
public class AddWorkshopItemRequest : RequestWithWorkshopSlot
{
    public string playerItemId = "";
}

/// <summary>Puts a broken item on a machine of the repair shop, and starts to repair it.</summary>
public sealed class RepairItemRequest : AddWorkshopItemRequest
{
    /// <summary>The id of the <see cref="SuccessRate" /> that the player has chosen for the repair.</summary>
    public string id = "";
}

/// <summary>Shortens the waiting time for an item in a workshop. Hard currency (gems) ends it immediately; an ad saves a part of it.</summary>
public sealed class HurryUpWorkshopRequest : RequestWithWorkshopSlot
{
    public bool boughtHC;
    public bool boughtAD;
}

public sealed class CollectRepairedItemRequest : RequestWithWorkshopSlot
{
    /// <summary>True if the player pays to keep an item after its repair has failed.</summary>
    public bool payToCollect;
}

/// <summary>Rents an additional slot in a workshop. The player has watched an ad for this.</summary>
public sealed class RentWorkshopSlotRequest : BuildingInteriorRequestBase
{
    public string adControlId = "";
}

/// <summary>Shortens the waiting time until a vehicle is assembled.</summary>
public sealed class HurryUpAssemblyRequest : RequestWithWorkshopSlot
{
    public bool boughtAD;

    /// <summary>The id of the place in the game where the player has watched an ad. It is null if the player pays in another way.</summary>
    public string? adControlId;
}

/// <summary>Buys parts that a vehicle frame still needs.</summary>
public sealed class BuyAssemblyPartsRequest : RequestWithWorkshopSlot
{
    public string partItemConfigId = "";
    public int amount;
    public string adControlId = "";
}

/// <summary>The two parts of the scrapyard, each with its own slots: one for items, and one for vehicle frames.</summary>
public enum DismantleTab
{
    NONE = 0,
    ITEM = 1,
    FRAME = 2,
}

public sealed class DismantleItemRequest : AddWorkshopItemRequest
{
    public DismantleTab tab;
}

/// <summary>Shortens a waiting time in the scrapyard.</summary>
public sealed class HurryUpDismantlingRequest : RequestWithWorkshopSlot
{
    public bool boughtAD;
    public string adControlId = "";
}

public sealed class CollectDismantledMaterialRequest : RequestWithWorkshopSlot
{
    public CurrencyType materialType;
}

/// <summary>Collects parts of one kind that the scrapyard has removed from a vehicle frame: all that are ready and fit in the storage.</summary>
public sealed class CollectDismantledPartRequest : BuildingInteriorRequestBase
{
    /// <summary>The number of the slot. Unlike in all other requests, it is a text.</summary>
    public string slotNumber = "";
    public string itemConfigId = "";
}

/// <summary>Buys an additional slot in the scrapyard, or rents it by watching an ad.</summary>
public sealed class AddDismantleSlotRequest : BuildingInteriorRequestBase
{
    public DismantleTab tab;
    public string? adControlId;
}
