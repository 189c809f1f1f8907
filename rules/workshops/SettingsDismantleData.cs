namespace Vantor.SettingsData;

/// <summary>Settings for dismantling items and vehicle frames in the scrapyard.</summary>
public class SettingsDismantleData : BaseData
{
    public ItemTab itemTab = new();
    public FrameTab frameTab = new();
}

/// <summary>Settings for the scrapyard's tab for items, where the player dismantles items into materials.</summary>
public class ItemTab
{
    public int rentalSlotsLimit;

    /// <summary>One watched ad shortens the time for dismantling an item by this fraction.</summary>
    public float adReductionPercentageTime = 0.1f;
    public int defaultXp = 10;
    public DismantleMaterialRatio dismantleMaterialRatio = new();
    public PurchasableValueSlot[] purchasableSlots = [];
    public RarityTimeRate dismantleTimerMinsPerRarity = new();
    public RarityMaterialRate dismantleMaterialsPerRarity = new();

    /// <summary>Returns how long it takes to dismantle this item. The result is zero for an item without a rarity.</summary>
    public TimeSpan GetTimeByItemData(RuntimeItemData item) => TimeSpan.FromMinutes(item.itemConfig?.Data.rarity switch
    {
        Rarity.COMMON => dismantleTimerMinsPerRarity.common,
        Rarity.UNCOMMON => dismantleTimerMinsPerRarity.uncommon,
        Rarity.RARE => dismantleTimerMinsPerRarity.rare,
        Rarity.EPIC => dismantleTimerMinsPerRarity.epic,
        Rarity.LEGENDARY => dismantleTimerMinsPerRarity.legendary,
        _ => 0,
    });

    /// <summary>Returns how much material the player gets for dismantling this item. The result is 0 for an item without a rarity.</summary>
    public int GetMaterialsByItemData(RuntimeItemData item) => item.itemConfig?.Data.rarity switch
    {
        Rarity.COMMON => dismantleMaterialsPerRarity.common,
        Rarity.UNCOMMON => dismantleMaterialsPerRarity.uncommon,
        Rarity.RARE => dismantleMaterialsPerRarity.rare,
        Rarity.EPIC => dismantleMaterialsPerRarity.epic,
        Rarity.LEGENDARY => dismantleMaterialsPerRarity.legendary,
        _ => 0,
    };
}

/// <summary>Settings for the scrapyard's tab for vehicle frames, where the player dismantles frames into parts.</summary>
public class FrameTab
{
    public int frameDismantleTimeSec = 600;

    /// <summary>The fraction of the time for dismantling a vehicle frame that one watched ad saves.</summary>
    public float adReductionPercentageTime = 0.1f;
    public int defaultXp = 10;
    public int itemsStorageCap = 10;
    public PurchasableValueSlot[] purchasableSlots = [];

    public TimeSpan GetTimeSavedByAd() => TimeSpan.FromSeconds(frameDismantleTimeSec) * adReductionPercentageTime;
}

/// <summary>Which fractions of the material from a dismantled item are tools and bricks.</summary>
public class DismantleMaterialRatio
{
    public float tool = 0.5f;
    public float brick = 0.5f;
}

/// <summary>How many minutes it takes to dismantle an item of each rarity.</summary>
public class RarityTimeRate
{
    public float common = 0.5f;
    public float uncommon = 1;
    public float rare = 2;
    public float epic = 2.5f;
    public float legendary = 3.2f;
    public float unknown = 1.86f;
}

/// <summary>How much material the player gets for dismantling an item of each rarity.</summary>
public class RarityMaterialRate
{
    public int common = 2;
    public int uncommon = 4;
    public int rare = 6;
    public int epic = 8;
    public int legendary = 10;
    public int unknown = 5;
}
