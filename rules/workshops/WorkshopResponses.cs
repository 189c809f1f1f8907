namespace Vantor.Web;

// --- laundry

public class GetCleaningResponse : GameResponseBase
{
    public PlayerCleaningData playerCleaning = new();
}

public abstract class CleaningResponseBase : GameResponseBase;

public class CleaningSlotResponse : CleaningResponseBase
{
    public CleaningSlotData cleaningSlot = new();
}

public class CleaningCollectSlotResponse : GetCleaningResponse
{
    public RuntimeItemData collectedItem = new();
}

// --- college

public class ResponseGetCollege : GameResponseBase
{
    public PlayerCollegeData playerCollege = new();
}

public class ResponseRentCollegeSlot : ResponseGetCollege;

/// <summary>Base class of answers about one slot of the college.</summary>
public abstract class CollegeSlotResponseBase : GameResponseBase
{
    public CollegeSlotData collegeSlot = new();
}

public class ResponsePostItemToCollege : CollegeSlotResponseBase;

public class ResponseHurryUpCollegeItem : CollegeSlotResponseBase;

public class ResponseRetryCollegeItem : CollegeSlotResponseBase;

public class ResponseCollectCollegeItem : ResponseGetCollege
{
    public RuntimeItemData collectedItem = new();

    /// <summary>The entry for the collected item's kind in the player's catalog of discovered items.</summary>
    public CatalogSaveData? itemCatalog;
    public string? unlockedCollectionId;
}

// --- repair shop

public abstract class ResponseRepairShopBase : GameResponseBase;

public class ResponseGetRepairShop : ResponseRepairShopBase
{
    public PlayerRepairShopData playerRepairShop = new();
}

public class ReponsePostItemToRepairShop : ResponseRepairShopBase
{
    public RepairShopSlotData repairSlot = new();
}

public class ResponseRepairResult : ResponseRepairShopBase
{
    public RepairShopSlotData repairshopSlot = new();
}

public class ResponseHurryUpItem : ResponseRepairShopBase
{
    public RepairShopSlotData repairshopSlot = new();
}

public class ResponseCollectItem : ResponseGetRepairShop
{
    public RuntimeItemData collectedItem = new();
}

// --- vehicle halls

public class ResponseGetAssembleInfo : GameResponseBase
{
    public RuntimeAssembleData playerAssemble = new();
}

public class ResponsePostAssembleCollectItem : ResponseGetAssembleInfo
{
    public RuntimeItemData collectedItem = new();
}

// --- scrapyard

public class GetDismantleInfoResponse : GameResponseBase
{
    public PlayerDismantle playerDismantle = new();
}

public class PostDismantleItemCollectResponse : GetDismantleInfoResponse
{
    public int amountGained;

    /// <summary>Always 0, because materials that don't fit in the player's storage stay in the scrapyard.</summary>
    public int amountLost;
}

public class PostDismantleFrameCollectResponse : GetDismantleInfoResponse
{
    public RuntimeItemData[] itemsCollected = [];
}
