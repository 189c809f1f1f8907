namespace Vantor.RuntimeData;

/// <summary>All building materials that a player owns.</summary>
public class BuildMaterialsData
{
    public List<BuildingMaterialsData> materialsData = [];

    /// <summary>The highest total amount of all materials that the player can store.</summary>
    public int materialsLimitCount;

    /// <summary>Raises the limit by this amount, or lowers it if the amount is negative.</summary>
    public void EditMaterialsLimitCount(int amount) => materialsLimitCount += amount;
}
