namespace Vantor.RuntimeData;

/// <summary>The skins applied at one place; the first is the one that shows.</summary>
public class SkinPlacementData : BaseData
{
    public List<SkinBaseData> usedSkins = [];
}
