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

    /// <summary>Each owned skin counts once, worn or not: changing clothes costs no level.</summary>
    public long CountNetworth(SettingsSkinsData settings) => unlocked.DistinctBy(static skin => skin.skinConfigId).Sum(skin => (long)(settings.GetSkinById(skin.skinConfigId)?.networth ?? 0));

    /// <summary>Whether a place wears a skin; without an id, whether it has its basic look.</summary>
    public bool IsSkinApplied(SkinType type, string placement, string? skinId)
    {
        var worn = applied.Where(one => one.type == type).SelectMany(static one => one.placement).Where(one => one.id == placement).SelectMany(static one => one.usedSkins);
        return skinId is null ? !worn.Any() : worn.Any(skin => skin.skinConfigId == skinId);
    }

    /// <summary>Adds a skin to what a place wears. The first one is seen: who changes it takes the old one off before.</summary>
    public void ApplyLocalSkin(SkinType type, string placement, string skinConfigId)
    {
        if (applied.Find(one => one.type == type) is not { } kind)
            applied.Add(kind = new() { type = type });
        if (kind.placement.Find(one => one.id == placement) is not { } place)
            kind.placement.Add(place = new() { id = placement });
        if (!place.usedSkins.Exists(skin => skin.skinConfigId == skinConfigId))
            place.usedSkins.Add(new() { skinConfigId = skinConfigId });
    }

    public void RemoveLocalSkin(SkinType type, string placement, string skinConfigId)
    {
        foreach (var kind in applied.FindAll(one => one.type == type))
        {
            var place = kind.placement.Find(one => one.id == placement && one.usedSkins.Exists(skin => skin.skinConfigId == skinConfigId));
            if (place is null)
                continue;
            place.usedSkins.RemoveAt(place.usedSkins.FindIndex(skin => skin.skinConfigId == skinConfigId));
            if (place.usedSkins.Count == 0)
                kind.placement.Remove(place);
            if (kind.placement.Count == 0)
                applied.Remove(kind);
            return;
        }
    }

    /// <summary>Lets a place wear this skin alone.</summary>
    public void Wear(SkinType type, string placement, string skinConfigId)
    {
        applied.Find(one => one.type == type)?.placement.RemoveAll(one => one.id == placement);
        ApplyLocalSkin(type, placement, skinConfigId);
    }
}
