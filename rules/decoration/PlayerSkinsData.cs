namespace Vantor.RuntimeData;

/// <summary>The skins that a player owns, and where they are applied.</summary>
[PlayerRecord("PlayerSkinsData")]
public class PlayerSkinsData
{
    public List<SkinData> unlocked = [];
    public List<SkinTypeAndPlacement> applied = [];

    public SkinData? GetUnlockedSkinById(string? skinId) => unlocked.Find(skin => skin.skinConfigId == skinId);

    /// <summary>The skin that a place wears; none when nothing is applied there, or one that the player does not own.</summary>
    public SkinData? GetSkinByPlacement(SkinType type, string placement) =>
        GetUnlockedSkinById(applied.Find(one => one.type == type)?.placement.Find(one => one.id == placement && one.usedSkins.Count > 0)?.usedSkins[0].skinConfigId);

    /// <summary>What the parts of one gallery room wear.</summary>
    /// <param name="roomId">Ends the id of each of its places, such as "room2".</param>
    public List<SkinBaseData> GetAppliedSkinsByGalleryRoom(SkinType type, string roomId) =>
    [
        .. applied.Where(one => one.type == type).SelectMany(static one => one.placement)
            .Where(one => one.usedSkins.Count > 0 && one.id.EndsWith(roomId, StringComparison.Ordinal)).Select(static one => one.usedSkins[0]),
    ];

    /// <summary>The skin of the land; none while it has its own colours.</summary>
    public SkinData? GetAppliedCitySkin() =>
        GetUnlockedSkinById(applied.Find(static one => one.type == SkinType.CITY)?.placement.FirstOrDefault()?.usedSkins.FirstOrDefault()?.skinConfigId);
}
