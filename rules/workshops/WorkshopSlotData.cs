namespace Vantor.RuntimeData;

/// <summary>One place of a workshop, with the item that is worked on there.</summary>
public abstract class WorkshopSlotData : BuildingSlotData
{
    /// <summary>None, or without an id, while the place is free.</summary>
    public RuntimeItemData? item;

    /// <summary>There once the work has begun.</summary>
    public DateTime? endTime;

    /// <summary>Minutes that one ad takes off the wait.</summary>
    public float adHurryReductionTime;

    public bool HasItem() => !string.IsNullOrEmpty(item?.playerItemId);

    public override bool IsFree => !HasItem();

    /// <summary>Whether the end of its work has passed, be there an item or not.</summary>
    public bool TimeIsUp(DateTime now) => endTime <= now;

    /// <summary>Something waits to be taken out.</summary>
    public bool IsReady(DateTime now) => HasItem() && TimeIsUp(now);

    /// <summary>Takes over what the server says of the place. An item that stays there remains the same object, so that what shows it goes on.</summary>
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
