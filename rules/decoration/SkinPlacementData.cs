namespace Vantor.RuntimeData;

/// <summary>The skins at one place. Only the first one is visible.</summary>
public class SkinPlacementData : BaseData
{
    public List<SkinBaseData> usedSkins = [];

    /// <summary>Returns the id of a place where skins can be used.</summary>
    /// <param name="info">Distinguishes places of the same kind, for example by the id of a building.</param>
    public static string CreateId(SkinType type, SkinSubType subType, string info) =>
        $"{type}-{subType}{(info.Length > 0 ? "-" : "")}".ToLowerInvariant() + info;
}
