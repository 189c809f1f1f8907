namespace Vantor.SettingsData;

/// <summary>One upgrade of a car.</summary>
public class SlotCarData
{
    /// <summary>The number of slots after the upgrade.</summary>
    public int slot;
    public CostData? cost;
}
