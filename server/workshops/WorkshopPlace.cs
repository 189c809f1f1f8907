namespace Vantor.Server;

/// <summary>The slots of one workshop. Items in them aren't in the storage.</summary>
public abstract class WorkshopPlace<TSlot> : SlottedPlace<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>Returns the workshop's data as it is sent to the client.</summary>
    public T Tell<T, TTold>(DateTime now) where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        slots = [.. Show(now).Cast<TTold>()],
        size = slots.Count,
    };
}
