namespace Vantor.RuntimeData;

/// <summary>Base class for a slot of a building, which holds one item or one job.</summary>
public abstract class RentableSlotData
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>When the rent of this slot ends. If an item is still in the slot at that time, the slot disappears as soon as it is empty.</summary>
    public DateTime? rentedUntil;

    /// <summary>Returns for how many more hours the slot is rented, rounded up. It is 0 for a slot that isn't rented.</summary>
    public int GetRemainingRentHours(DateTime now) => rentedUntil > now ? (int)Math.Ceiling((rentedUntil.Value - now).TotalHours) : 0;

    [JsonIgnore] public abstract bool IsFree { get; }
}
