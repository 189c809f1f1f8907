namespace Vantor.SettingsData;

/// <summary>One upgrade of a car, which gives it more slots for items.</summary>
public class SlotCarData
{
    /// <summary>How many items the car can carry after the upgrade.</summary>
    public int slot;
    public CostData? cost;
}
