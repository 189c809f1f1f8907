namespace Vantor.RuntimeData;

/// <summary>The items that a player owns.</summary>
public class PlayerInventoryData
{
    public int itemsLimitCount;
    public List<RuntimeItemData> itemsData = [];

    /// <summary>What the player chose to throw away.</summary>
    public BuildingMaterialsData? materialSelectedForDeletion;
}
