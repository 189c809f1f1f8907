namespace Vantor.RuntimeData;

/// <summary>Base class for a slot of a workshop, with the item that is processed in it.</summary>
public abstract class WorkshopSlotData : RentableSlotData
{
    /// <summary>The item in this slot. If the slot is free, this is null, or its id is empty.</summary>
    public RuntimeItemData? item;

    /// <summary>When the item will be finished. It is null until the work has started.</summary>
    public DateTime? endTime;

    /// <summary>How many minutes of waiting one watched ad saves.</summary>
    public float adHurryReductionTime;

    public bool HasItem() => !string.IsNullOrEmpty(item?.playerItemId);

    public override bool IsFree => !HasItem();

    /// <summary>Checks whether endTime has passed. This can also be true for a slot without an item.</summary>
    public bool TimeIsUp(DateTime now) => endTime <= now;

    /// <summary>Returns true if the item in this slot is finished, so that the player can collect it.</summary>
    public bool IsReady(DateTime now) => HasItem() && TimeIsUp(now);

    /// <summary>Copies the values from newer data of the server.
    /// If there is still an item in the slot, its object is updated instead of replaced, because views refer to it.</summary>
    public virtual void UpdateValues(WorkshopSlotData newData)
    {
        slotNumber = newData.slotNumber;
        rentedUntil = newData.rentedUntil;
        endTime = newData.endTime;
        adHurryReductionTime = newData.adHurryReductionTime;

        if (item is not null && newData.item is not null)
            item.UpdateValues(newData.item);
        else
            item = newData.item;
    }
}
