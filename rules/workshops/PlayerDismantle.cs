namespace Vantor.RuntimeData;

/// <summary>The player's scrapyard, where items and frames are taken apart.</summary>
public class PlayerDismantle
{
    public string playerBuildingId = "";
    public ItemDismantle? itemDismantle;
    public FrameDismantle? frameDismantle;
}

/// <summary>The presses.</summary>
public class ItemDismantle : PlayerWorkshopData<DismantleItemSlot>
{
    /// <summary>Nothing is taken apart, and nothing waits to be collected.</summary>
    public bool IsEmpty => slots.TrueForAll(static slot => !slot.HasItem() && !slot.HasRewards);

    /// <summary>Materials that lie ready.</summary>
    public int GetMaterialToCollect(DateTime now) => slots.Where(slot => !slot.HasItem() || slot.TimeIsUp(now)).Sum(static slot => slot.rewards?.Sum(static reward => reward.amount) ?? 0);

    /// <summary>When the first item that is worked on is done; none while there is none.</summary>
    public DateTime? GetSmallerEndDate() => slots.Where(static slot => slot.HasItem()).Min(static slot => slot.endTime);
}

public class DismantleItemSlot : WorkshopSlotData
{
    public DateTime? startTime;

    /// <summary>What the item gives, less what has been collected.</summary>
    public RewardMaterialData[]? rewards;

    public bool HasRewards => rewards is { Length: > 0 };
}

/// <summary>The crane.</summary>
public class FrameDismantle
{
    public int boughtSlots;
    public int size;
    public DismantleFrameSlot[]? slots;

    /// <summary>No frame is taken apart, and no part waits to be collected.</summary>
    public bool IsEmpty => slots is not null && Array.TrueForAll(slots, static slot => !slot.HasItem() && Array.TrueForAll(slot.partsSalvaged, static part => part.collected));

    /// <summary>Parts that lie ready, of all frames.</summary>
    public int GetAllSlotAmountCollectItems(DateTime now) => slots?.Sum(slot => slot.HasItem() ? slot.GetAmountTotalItemsToCollect(now) : 0) ?? 0;

    /// <summary>When the next part comes off; none while nothing does.</summary>
    public DateTime? GetSmallerDateNextDismantle(DateTime now) => slots?.Min(slot => slot.GetNextValidPart(now)?.salvageAt);
}

public class DismantleFrameSlot
{
    public RuntimeItemData? item;
    public int slotNumber;
    public DateTime startTime;
    public DateTime endTime;

    /// <summary>In the order in which they come off.</summary>
    public PartSalvaged[] partsSalvaged = [];

    public bool HasItem() => !string.IsNullOrEmpty(item?.playerItemId);

    /// <summary>The next part that comes off.</summary>
    public PartSalvaged? GetNextValidPart(DateTime now) => HasItem() ? Array.Find(partsSalvaged, part => part.salvageAt > now) : null;

    public int GetAmountTotalItemsToCollect(DateTime now) => partsSalvaged.Count(part => part.IsReady(now));

    public int GetAmountItemToCollect(string itemConfigId, DateTime now) => partsSalvaged.Count(part => part.part == itemConfigId && part.IsReady(now));
}

/// <summary>A part that comes out of a frame.</summary>
public class PartSalvaged
{
    public string part = "";
    public int position;
    public DateTime salvageAt;
    public bool collected;

    /// <summary>It came off, and lies there.</summary>
    public bool IsReady(DateTime now) => !collected && salvageAt <= now;
}
