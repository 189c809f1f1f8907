namespace Vantor.Server;

/// <summary>The slots of one workshop. Items in these slots are no longer in the storage.</summary>
public abstract class WorkshopState<TSlot> : SlottedBuildingState<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>Returns the workshop's data in the form that the client needs.</summary>
    public T ToClientData<T, TTold>(DateTime now) where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        slots = [.. GetCurrentSlots(now).Cast<TTold>()],
        size = slots.Count,
    };
}
