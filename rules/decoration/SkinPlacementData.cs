namespace Vantor.RuntimeData;

/// <summary>The skins applied at one place; the first is the one that shows.</summary>
public class SkinPlacementData : BaseData
{
    public List<SkinBaseData> usedSkins = [];

    /// <summary>The id of a place that can wear a skin.</summary>
    /// <param name="info">Tells places of one kind apart, such as the id of a building.</param>
    public static string IdOf(SkinType type, SkinSubType subType, string info) => $"{type}-{subType}{(info.Length > 0 ? "-" : "")}".ToLowerInvariant() + info;
}
