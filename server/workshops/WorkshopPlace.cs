namespace Vantor.Server;

/// <summary>What one workshop keeps: its places with the items in them, which are nowhere else.</summary>
public abstract class WorkshopPlace<TSlot> : SlottedPlace<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>The record that the player gets.</summary>
    public T Tell<T, TTold>(DateTime now) where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        slots = [.. Show(now).Cast<TTold>()],
        size = slots.Count,
    };
}
