namespace Vantor.RuntimeData;

/// <summary>One place of a building, for one thing.</summary>
public abstract class BuildingSlotData
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>A rented place goes after this moment, as soon as it is free.</summary>
    public DateTime? rentedUntil;

    [JsonIgnore] public abstract bool IsFree { get; }
}
