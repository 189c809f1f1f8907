namespace Vantor.RuntimeData;

/// <summary>The skins that a player owns, and where they are used. A skin changes the look of a building, a room or the city.</summary>
[PlayerRecord("PlayerSkinsData")]
public class PlayerSkinsData
{
    public List<SkinData> unlocked = [];
    public List<SkinTypeAndPlacement> applied = [];

    public SkinData? GetUnlockedSkinById(string? skinId) => unlocked.Find(skin => skin.skinConfigId == skinId);

    /// <summary>Returns the skin that is used at a place, such as a part of a building. It is null if there is none, or if the player doesn't own it.</summary>
    public SkinData? GetSkinByPlacement(SkinType type, string placement)
    {
        var places = applied.Find(entry => entry.type == type)?.placement;
        var placeWithSkin = places?.Find(place => place.id == placement && place.usedSkins.Count > 0);
        return GetUnlockedSkinById(placeWithSkin?.usedSkins[0].skinConfigId);
    }

    /// <summary>Returns the skins that are used in one gallery room.</summary>
    /// <param name="roomId">Identifies the gallery room, such as "room2". The ids of all places for skins in this room end with this text.</param>
    public List<SkinBaseData> GetAppliedSkinsByGalleryRoom(SkinType type, string roomId)
    {
        var places = applied.Where(entry => entry.type == type).SelectMany(static entry => entry.placement);
        var placesInRoom = places.Where(place => place.id.EndsWith(roomId, StringComparison.Ordinal));
        return [.. placesInRoom.Where(static place => place.usedSkins.Count > 0).Select(static place => place.usedSkins[0])];
    }

    /// <summary>Returns the skin that changes the look of the whole city, or null if the city has its standard look.</summary>
    public SkinData? GetAppliedCitySkin()
    {
        var city = applied.Find(static entry => entry.type == SkinType.CITY)?.placement.FirstOrDefault();
        return GetUnlockedSkinById(city?.usedSkins.FirstOrDefault()?.skinConfigId);
    }

    /// <summary>Returns the net worth of all skins that the player owns.
    /// Unused skins count too, because the player's net worth level could otherwise fall after a change of skins.</summary>
    public long CalculateNetworth(SettingsSkinsData settings) =>
        unlocked.DistinctBy(static skin => skin.skinConfigId).Sum(skin => (long)(settings.GetSkinById(skin.skinConfigId)?.networth ?? 0));

    /// <summary>Checks whether a skin is used at a place. If the skin's id is null, checks whether the place has its standard look.</summary>
    public bool IsSkinApplied(SkinType type, string placement, string? skinId)
    {
        var places = applied.Where(entry => entry.type == type).SelectMany(static entry => entry.placement);
        var usedSkins = places.Where(place => place.id == placement).SelectMany(static place => place.usedSkins);
        return skinId is null ? !usedSkins.Any() : usedSkins.Any(skin => skin.skinConfigId == skinId);
    }

    /// <summary>Adds a skin to a place. Only the first one is visible, so the caller must remove the old skin before.</summary>
    public void ApplyLocalSkin(SkinType type, string placement, string skinConfigId)
    {
        var usedSkins = GetOrAddPlace(type, placement).usedSkins;
        var isAlreadyUsed = usedSkins.Exists(skin => skin.skinConfigId == skinConfigId);
        if (!isAlreadyUsed)
            usedSkins.Add(new() { skinConfigId = skinConfigId });
    }

    /// <summary>Returns the list of skins that are used at a place. If there is none yet, adds one.</summary>
    SkinPlacementData GetOrAddPlace(SkinType type, string placement)
    {
        var skinsOfType = applied.Find(entry => entry.type == type);
        if (skinsOfType is null)
        {
            skinsOfType = new() { type = type };
            applied.Add(skinsOfType);
        }

        var place = skinsOfType.placement.Find(place => place.id == placement);
        if (place is null)
        {
            place = new() { id = placement };
            skinsOfType.placement.Add(place);
        }

        return place;
    }

    /// <summary>Removes a skin from a place. Places and skin types without a skin are then removed from the lists, too.</summary>
    public void RemoveLocalSkin(SkinType type, string placement, string skinConfigId)
    {
        foreach (var skinsOfType in applied.FindAll(entry => entry.type == type))
        {
            var place = skinsOfType.placement.Find(place => place.id == placement && place.usedSkins.Exists(HasSkinId));
            if (place is null)
                continue;

            place.usedSkins.RemoveAt(place.usedSkins.FindIndex(HasSkinId));
            if (place.usedSkins.Count == 0)
                skinsOfType.placement.Remove(place);
            if (skinsOfType.placement.Count == 0)
                applied.Remove(skinsOfType);
            return;
        }

        bool HasSkinId(SkinBaseData skin) => skin.skinConfigId == skinConfigId;
    }

    /// <summary>Uses only this skin at a place, and removes all others.</summary>
    public void ReplaceSkin(SkinType type, string placement, string skinConfigId)
    {
        applied.Find(entry => entry.type == type)?.placement.RemoveAll(place => place.id == placement);
        ApplyLocalSkin(type, placement, skinConfigId);
    }
}
