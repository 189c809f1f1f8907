namespace Vantor.RuntimeData;

/// <summary>The player's scrapyard, where items and frames are taken apart.</summary>
public class PlayerDismantle
{
    public string playerBuildingId = "";
    public ItemDismantle? itemDismantle;
    public FrameDismantle? frameDismantle;
}

public class ItemDismantle
{
    public int boughtSlots;
    public DismantleItemSlot[]? slots;

    /// <summary>Nothing is taken apart, and nothing waits to be collected.</summary>
    public bool IsEmpty => slots is not null && Array.TrueForAll(slots, static slot => string.IsNullOrEmpty(slot.item?.playerItemId) && slot.rewards is null or []);
}

public class DismantleItemSlot
{
    public int slotNumber;
    public SlotType slotType;
    public RuntimeItemData? item;
    public DateTime? startTime;
    public DateTime? endTime;

    /// <summary>What the item gives, less what has been collected.</summary>
    public RewardMaterialData[]? rewards;
}

public class FrameDismantle
{
    public int boughtSlots;
    public int size;
    public DismantleFrameSlot[]? slots;

    /// <summary>No frame is taken apart, and no part waits to be collected.</summary>
    public bool IsEmpty => slots is not null && Array.TrueForAll(slots, static slot => string.IsNullOrEmpty(slot.item?.playerItemId) && Array.TrueForAll(slot.partsSalvaged, static part => part.collected));
}

public class DismantleFrameSlot
{
    public RuntimeItemData? item;
    public int slotNumber;
    public DateTime startTime;
    public DateTime endTime;
    public PartSalvaged[] partsSalvaged = [];
}

/// <summary>A part that comes out of a frame.</summary>
public class PartSalvaged
{
    public string part = "";
    public int position;
    public DateTime salvageAt;
    public bool collected;
}
