namespace Vantor.Server;

/// <summary>What one workshop keeps: its places with the items in them, which are nowhere else.</summary>
public abstract class WorkshopPlace<TSlot> : SlottedPlace<TSlot> where TSlot : WorkshopSlotData, new()
{
    /// <summary>The record that the player gets.</summary>
    public T Tell<T, TTold>() where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        size = slots.Count,
        slots = [.. slots.Cast<TTold>()],
    };
}
