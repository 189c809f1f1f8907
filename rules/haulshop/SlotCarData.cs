namespace Vantor.SettingsData;

/// <summary>One upgrade of a car, which gives it more slots for items.</summary>
public class SlotCarData
{
    /// <summary>The number of slots after the upgrade.</summary>
    public int slot;
    public CostData? cost;
}
