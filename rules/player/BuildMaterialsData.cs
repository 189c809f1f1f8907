namespace Vantor.RuntimeData;

/// <summary>The building materials of a player.</summary>
public class BuildMaterialsData
{
    public List<BuildingMaterialsData> materialsData = [];

    /// <summary>How much of all materials together the storage holds.</summary>
    public int materialsLimitCount;

    public void EditMaterialsLimitCount(int amount) => materialsLimitCount += amount;
}
