namespace Vantor.Server;

/// <summary>The slots of one workshop. Items in these slots are no longer in the storage.</summary>
public abstract class WorkshopState<TSlot> : SlottedBuildingState<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>Returns the workshop's data in the form that the client needs.</summary>
    public TClientData ToClientData<TClientData, TClientSlot>(DateTime now)
        where TClientData : PlayerWorkshopData<TClientSlot>, new() where TClientSlot : WorkshopSlotData => new()
        {
            playerBuildingId = playerBuildingId,
            boughtSlots = boughtSlots,
            slots = [.. RemoveExpiredSlotsAndGetOthers(now).Cast<TClientSlot>()],
            size = slots.Count,
        };
}
