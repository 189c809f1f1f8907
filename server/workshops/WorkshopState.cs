namespace Vantor.Server;

/// <summary>The slots of one workshop. Items in them aren't in the storage.</summary>
public abstract class WorkshopState<TSlot> : SlottedBuildingState<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>Returns the workshop's data as it is sent to the client.</summary>
    public T ToClientData<T, TTold>(DateTime now) where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        slots = [.. GetCurrentSlots(now).Cast<TTold>()],
        size = slots.Count,
    };
}
