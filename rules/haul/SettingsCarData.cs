namespace Vantor.SettingsData;

/// <summary>One haul car that can be bought.</summary>
public class SettingsCarData
{
    public string id = "";

    /// <summary>The slots of the car as it is bought.</summary>
    public int initialSlots;
    public int maxSlots;

    /// <summary>For real money, the sub-type names the store's product.</summary>
    public CostDataWithString? unlockCost;
    public RequirementData[] requirementsData = [];
    public SlotCarData[] slotCost = [];

    /// <summary>The car's picture within texts.</summary>
    public int fontIconId;
}
