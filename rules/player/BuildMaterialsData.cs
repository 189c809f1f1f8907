namespace Vantor.RuntimeData;

/// <summary>A player's materials and the room for them.</summary>
public class BuildMaterialsData
{
    public List<BuildingMaterialsData> materialsData = [];
    public int materialsLimitCount;
}
