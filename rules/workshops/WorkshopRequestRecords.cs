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
