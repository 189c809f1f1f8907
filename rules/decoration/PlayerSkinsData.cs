namespace Vantor.RuntimeData;

/// <summary>The skins that a player owns, and where they are used. A skin changes the look of a building, a room or the city.</summary>
[PlayerRecord("PlayerSkinsData")]
public class PlayerSkinsData
{
    public List<SkinData> unlocked = [];
    public List<SkinTypeAndPlacement> applied = [];

    public SkinData? GetUnlockedSkinById(string? skinId) => unlocked.Find(skin => skin.skinConfigId == skinId);

    /// <summary>Returns the skin that is used at a place, such as a part of a building. It is null if there is none, or if the player doesn't own it.</summary>
    public SkinData? GetSkinByPlacement(SkinType type, string placement) =>
        GetUnlockedSkinById(
            applied.Find(one => one.type == type)?.placement.Find(one => one.id == placement && one.usedSkins.Count > 0)?.usedSkins[0].skinConfigId);

    /// <summary>Returns the skins that are used in one gallery room.</summary>
    /// <param name="roomId">Identifies the gallery room, such as "room2". The ids of all places for skins in this room end with this text.</param>
    public List<SkinBaseData> GetAppliedSkinsByGalleryRoom(SkinType type, string roomId) =>
    [
        .. applied.Where(one => one.type == type).SelectMany(static one => one.placement)
            .Where(one => one.usedSkins.Count > 0 && one.id.EndsWith(roomId, StringComparison.Ordinal)).Select(static one => one.usedSkins[0]),
    ];

    /// <summary>Returns the skin that changes the look of the whole city, or null if the city has its standard look.</summary>
    public SkinData? GetAppliedCitySkin() =>
        GetUnlockedSkinById(applied.Find(static one => one.type == SkinType.CITY)?.placement.FirstOrDefault()?.usedSkins.FirstOrDefault()?.skinConfigId);

    /// <summary>Returns the net worth of all skins that the player owns.
    /// Unused skins count too, because the player's net worth level could otherwise fall after a change of skins.</summary>
    public long CalculateNetworth(SettingsSkinsData settings) =>
        unlocked.DistinctBy(static skin => skin.skinConfigId).Sum(skin => (long)(settings.GetSkinById(skin.skinConfigId)?.networth ?? 0));

    /// <summary>Checks whether a skin is used at a place. If the skin's id is null, checks whether the place has its standard look.</summary>
    public bool IsSkinApplied(SkinType type, string placement, string? skinId)
    {
        var worn = applied.Where(one => one.type == type)
            .SelectMany(static one => one.placement)
            .Where(one => one.id == placement)
            .SelectMany(static one => one.usedSkins);
        return skinId is null ? !worn.Any() : worn.Any(skin => skin.skinConfigId == skinId);
    }

    /// <summary>Adds a skin to a place. Only the first one is visible, so the caller must remove the old skin before.</summary>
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

    /// <summary>Uses only this skin at a place, and removes all others.</summary>
    public void ReplaceSkin(SkinType type, string placement, string skinConfigId)
    {
        applied.Find(one => one.type == type)?.placement.RemoveAll(one => one.id == placement);
        ApplyLocalSkin(type, placement, skinConfigId);
    }
}
