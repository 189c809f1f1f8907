namespace Vantor.SettingsData;

/// <summary>One upgrade of a haul car.</summary>
public class SlotCarData
{
    /// <summary>The slots that the car has after it.</summary>
    public int slot;
    public CostData? cost;
}
