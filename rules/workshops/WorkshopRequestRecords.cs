namespace Vantor;

/// <summary>Names one place of a workshop.</summary>
public class WorkshopSlotRequest : BuildingInsideRequest
{
    public int slotNumber;
}

/// <summary>Puts an item of the storage into a place.</summary>
public class WorkshopItemRequest : WorkshopSlotRequest
{
    public string playerItemId = "";
}

/// <summary>The same in the repair shop, with the chance of success that was chosen.</summary>
public sealed class RepairItemRequest : WorkshopItemRequest
{
    public string id = "";
}

/// <summary>Ends a wait, paid with hard currency or an ad.</summary>
public sealed class WorkshopHurryRequest : WorkshopSlotRequest
{
    public bool boughtHC;
    public bool boughtAD;
}

public sealed class CollectRepairRequest : WorkshopSlotRequest
{
    /// <summary>Pays to keep an item whose repair has failed.</summary>
    public bool payToCollect;
}

/// <summary>Rents one more place for an ad.</summary>
public sealed class RentSlotRequest : BuildingInsideRequest
{
    public string adControlId = "";
}

/// <summary>Ends the wait for a vehicle.</summary>
public sealed class AssembleHurryRequest : WorkshopSlotRequest
{
    public bool boughtAD;

    /// <summary>Only told when an ad pays.</summary>
    public string? adControlId;
}

/// <summary>Buys what a frame lacks.</summary>
public sealed class PurchasePartRequest : WorkshopSlotRequest
{
    public string partItemConfigId = "";
    public int amount;
    public string adControlId = "";
}

/// <summary>The two trades of the scrapyard.</summary>
public enum DismantleTab
{
    NONE = 0,
    ITEM = 1,
    FRAME = 2,
}

public sealed class DismantleItemRequest : WorkshopItemRequest
{
    public DismantleTab tab;
}

/// <summary>Ends a wait in the scrapyard.</summary>
public sealed class DismantleHurryRequest : WorkshopSlotRequest
{
    public bool boughtAD;
    public string adControlId = "";
}

public sealed class CollectMaterialRequest : WorkshopSlotRequest
{
    public CurrencyType materialType;
}

/// <summary>Takes all parts of a kind that came off a frame.</summary>
public sealed class CollectPartRequest : BuildingInsideRequest
{
    /// <summary>As text, unlike in all other requests.</summary>
    public string slotNumber = "";
    public string itemConfigId = "";
}

/// <summary>Buys a place of the scrapyard, or rents it for an ad.</summary>
public sealed class DismantlePlaceRequest : BuildingInsideRequest
{
    public DismantleTab tab;
    public string? adControlId;
}
