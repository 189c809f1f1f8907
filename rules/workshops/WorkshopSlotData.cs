namespace Vantor.RuntimeData;

/// <summary>Base class for a slot of a workshop, with the item that is processed in it.</summary>
public abstract class WorkshopSlotData : BuildingSlotData
{
    /// <summary>If the slot is free, this is null, or its id is empty.</summary>
    public RuntimeItemData? item;

    /// <summary>When the item will be finished. Null until the work has started.</summary>
    public DateTime? endTime;

    /// <summary>The number of minutes that one ad saves.</summary>
    public float adHurryReductionTime;

    public bool HasItem() => !string.IsNullOrEmpty(item?.playerItemId);

    public override bool IsFree => !HasItem();

    /// <summary>Checks whether endTime has passed. This can also be true for a slot without an item.</summary>
    public bool TimeIsUp(DateTime now) => endTime <= now;

    /// <summary>Returns true if the item is finished and can be collected.</summary>
    public bool IsReady(DateTime now) => HasItem() && TimeIsUp(now);

    /// <summary>Copies the values from the server's data. If the slot still has an item, its object is
    /// updated instead of replaced, because views refer to it.</summary>
    public virtual void UpdateValues(WorkshopSlotData newer)
    {
        (slotNumber, rentedUntil) = (newer.slotNumber, newer.rentedUntil);
        endTime = newer.endTime;
        adHurryReductionTime = newer.adHurryReductionTime;
        if (item is not null && newer.item is { } changed)
            item.UpdateValues(changed);
        else
            item = newer.item;
    }
}
