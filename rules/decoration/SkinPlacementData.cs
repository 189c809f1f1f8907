namespace Vantor.RuntimeData;

/// <summary>The skins that are used at one place, such as a part of a building. Only the first one is visible.</summary>
public class SkinPlacementData : BaseData
{
    public List<SkinBaseData> usedSkins = [];

    /// <summary>Returns the id of a place where a skin can be used.</summary>
    /// <param name="suffix">Distinguishes places of the same kind, for example by the id of a building.</param>
    public static string CreatePlacementId(SkinType type, SkinSubType subType, string suffix)
    {
        var placeKind = $"{type}-{subType}".ToLowerInvariant();
        return suffix.Length > 0 ? $"{placeKind}-{suffix}" : placeKind;
    }
}
