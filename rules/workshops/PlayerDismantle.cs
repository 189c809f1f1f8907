namespace Vantor.RuntimeData;

/// <summary>The player's scrapyard, where items and vehicle frames are dismantled.</summary>
public class PlayerDismantle
{
    public string playerBuildingId = "";
    public ItemDismantle? itemDismantle;
    public FrameDismantle? frameDismantle;
}

/// <summary>The part of the player's scrapyard where items are dismantled into materials.</summary>
public class ItemDismantle : PlayerWorkshopData<DismantleItemSlot>
{
    /// <summary>True if no item is being dismantled, and there are no materials to collect.</summary>
    public bool IsEmpty => slots.TrueForAll(static slot => !slot.HasItem() && !slot.HasRewards);

    /// <summary>Returns how much material the player can collect from all slots together.</summary>
    public int GetMaterialToCollect(DateTime now)
    {
        var finishedSlots = slots.Where(slot => !slot.HasItem() || slot.TimeIsUp(now));
        var rewards = finishedSlots.SelectMany(static slot => slot.rewards ?? []);
        return rewards.Sum(static reward => reward.amount);
    }

    /// <summary>Returns the earliest end time of all items in the slots, or null if there are none.
    /// This time has already passed if an item is finished, but its materials aren't collected yet.</summary>
    public DateTime? GetSmallerEndDate() => slots.Where(static slot => slot.HasItem()).Min(static slot => slot.endTime);
}

public class DismantleItemSlot : WorkshopSlotData
{
    public DateTime? startTime;

    /// <summary>The materials from the dismantled item that the player hasn't collected yet.</summary>
    public RewardMaterialData[]? rewards;

    public bool HasRewards => rewards is { Length: > 0 };
}

/// <summary>The part of the player's scrapyard where vehicle frames are dismantled into parts.</summary>
public class FrameDismantle
{
    public int boughtSlots;
    public int size;
    public DismantleFrameSlot[]? slots;

    /// <summary>True if no vehicle frame is being dismantled, and the player has collected all parts.</summary>
    public bool IsEmpty => slots is not null && Array.TrueForAll(slots, static slot => !slot.HasItem() && slot.HasCollectedAllParts);

    /// <summary>Returns how many parts the player can collect from all dismantled vehicle frames together.</summary>
    public int GetAllSlotAmountCollectItems(DateTime now)
    {
        var slotsWithFrame = (slots ?? []).Where(static slot => slot.HasItem());
        return slotsWithFrame.Sum(slot => slot.GetAmountTotalItemsToCollect(now));
    }

    /// <summary>Returns the time at which the next part will be removed from a vehicle frame, or null if no parts are left.</summary>
    public DateTime? GetSmallerDateNextDismantle(DateTime now) => slots?.Min(slot => slot.GetNextValidPart(now)?.salvageAt);
}

public class DismantleFrameSlot
{
    public RuntimeItemData? item;
    public int slotNumber;
    public DateTime startTime;
    public DateTime endTime;

    /// <summary>The parts of the vehicle frame, in the order in which they are removed from it.</summary>
    public PartSalvaged[] partsSalvaged = [];

    internal bool HasCollectedAllParts => Array.TrueForAll(partsSalvaged, static part => part.collected);

    public bool HasItem() => !string.IsNullOrEmpty(item?.playerItemId);

    /// <summary>Returns the part that will be removed from the vehicle frame next, or null if there is none.</summary>
    public PartSalvaged? GetNextValidPart(DateTime now) => HasItem() ? Array.Find(partsSalvaged, part => part.salvageAt > now) : null;

    public int GetAmountTotalItemsToCollect(DateTime now) => partsSalvaged.Count(part => part.IsReady(now));

    public int GetAmountItemToCollect(string itemConfigId, DateTime now) => partsSalvaged.Count(part => part.part == itemConfigId && part.IsReady(now));
}

/// <summary>A part that the player gets for dismantling a vehicle frame.</summary>
public class PartSalvaged
{
    public string part = "";
    public int position;
    public DateTime salvageAt;
    public bool collected;

    /// <summary>Returns true if the player can collect this part.</summary>
    public bool IsReady(DateTime now) => !collected && salvageAt <= now;
}
