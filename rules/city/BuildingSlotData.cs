namespace Vantor.RuntimeData;

/// <summary>One place of a building, for one thing.</summary>
public abstract class BuildingSlotData
{
    public int slotNumber;
    public SlotType slotType;

    /// <summary>A rented place goes after this moment, as soon as it is free.</summary>
    public DateTime? rentedUntil;

    /// <summary>For how many more hours it is rented, the last one counted whole.</summary>
    public int GetRentedHours(DateTime now) => rentedUntil > now ? (int)Math.Ceiling((rentedUntil.Value - now).TotalHours) : 0;

    [JsonIgnore] public abstract bool IsFree { get; }
}
