namespace Vantor.RuntimeData;

/// <summary>Base class for a slot of a building, which holds one item or one job.</summary>
public abstract class BuildingSlotData
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>When the rent of this slot ends. If the slot is still in use then, it disappears as soon as it is free.</summary>
    public DateTime? rentedUntil;

    /// <summary>Returns the remaining hours of rent, rounded up.</summary>
    public int GetRentedHours(DateTime now) => rentedUntil > now ? (int)Math.Ceiling((rentedUntil.Value - now).TotalHours) : 0;

    [JsonIgnore] public abstract bool IsFree { get; }
}
