namespace Vantor.Server;

/// <summary>What one workshop keeps: its places with the items in them, which are nowhere else.</summary>
public abstract class WorkshopPlace<TSlot> : BuildingPlace where TSlot : WorkshopSlotData, new()
{
    public int boughtSlots;
    public List<TSlot> slots = [];

    /// <summary>The place of this number; refused when the workshop has none.</summary>
    public TSlot Find(int slotNumber) => slots.Find(slot => slot.slotNumber == slotNumber) ?? throw Refusal.NotFound("The workshop has no such place");

    /// <summary>The record that the player gets.</summary>
    public T Tell<T, TTold>() where T : PlayerWorkshopData<TTold>, new() where TTold : WorkshopSlotData => new()
    {
        playerBuildingId = playerBuildingId,
        boughtSlots = boughtSlots,
        size = slots.Count,
        slots = [.. slots.Cast<TTold>()],
    };
}
