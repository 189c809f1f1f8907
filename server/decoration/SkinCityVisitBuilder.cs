namespace Vantor.Server;

/// <summary>Adds skins to the cities and galleries that a player visits. A skin changes the look of a building, a gallery room or the city.</summary>
public sealed class SkinCityVisitBuilder : ICityVisitBuilder
{
    const int MinLevelForGallerySkins = 13;
    const int GalleryRoomCount = 6;

    /// <summary>Random skins appear only in the cities of made-up players above this level. Each further level allows more skins.</summary>
    const int MinLevelForSkins = 9;

    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) => visit.playerSkins = cityOwner.Get<PlayerSkinsData>();

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        var allSkins = settings.Get<SettingsSkinsScriptable>().Data.skins;
        var gallerySkins = allSkins.FindAll(static skin => skin.type == SkinType.INTERN_GALLERY);
        var citySkins = allSkins.FindAll(static skin => skin.type != SkinType.INTERN_GALLERY);

        var level = cityOwner.GetLevel(now);
        AddGallerySkins(visit, gallerySkins, level);
        foreach (var skin in citySkins)
            if (UsesCitySkin(cityOwner, skin, level))
                ApplyCitySkin(visit, skin);
    }

    /// <summary>Adds skins to the gallery rooms of made-up players with a high level.</summary>
    static void AddGallerySkins(VisitCityData visit, List<SettingsSkinData> skins, int level)
    {
        var appliedSkins = new SkinTypeAndPlacement { type = SkinType.INTERN_GALLERY };
        visit.playerSkins.applied.Add(appliedSkins);
        if (level < MinLevelForGallerySkins)
            return;

        for (var index = 0; index < skins.Count; index++)
        {
            var skin = skins[index];
            visit.playerSkins.unlocked.Add(new() { skinConfigId = skin.id });

            // every second room gets the skin; the player's level decides whether the first room is one of them
            var firstRoom = 1 + (level + index) % 2;
            for (var room = firstRoom; room <= GalleryRoomCount; room += 2)
                appliedSkins.placement.Add(CreatePlacement(skin, place: $"room{room}"));
        }
    }

    /// <summary>Returns whether a made-up player uses this skin. Some players have a list of their skins, and all others use random ones.</summary>
    static bool UsesCitySkin(BotPlayer bot, SettingsSkinData skin, int level)
    {
        if (bot.CitySkinIds is not null)
            return bot.CitySkinIds.Contains(skin.id);

        var highestLevelWithoutSkin = bot.GetRandom(skin.id).Next(MinLevelForSkins, 100);
        return level > highestLevelWithoutSkin;
    }

    /// <summary>Applies a skin to the city, or to the first building of the type for which the skin is made. If there is already a skin at this place, the
    /// earlier skin stays.</summary>
    static void ApplyCitySkin(VisitCityData visit, SettingsSkinData skin)
    {
        visit.playerSkins.unlocked.Add(new() { skinConfigId = skin.id });

        var appliedSkins = visit.playerSkins.applied.Find(candidate => candidate.type == skin.type);
        if (appliedSkins is null)
        {
            appliedSkins = new() { type = skin.type };
            visit.playerSkins.applied.Add(appliedSkins);
        }

        // the types of skins for buildings have the same names as the types of these buildings
        var building = visit.playerCity.buildingsData.Find(candidate => candidate.buildingType.ToString() == skin.type.ToString());
        var placement = CreatePlacement(skin, place: building?.playerBuildingId ?? "");
        var hasSkinAtThisPlace = appliedSkins.placement.Exists(existing => existing.id == placement.id);
        if (!hasSkinAtThisPlace)
            appliedSkins.placement.Add(placement);
    }

    /// <param name="place">The id of a building or a gallery room; empty for the whole city.</param>
    static SkinPlacementData CreatePlacement(SettingsSkinData skin, string place) => new()
    {
        id = SkinPlacementData.CreatePlacementId(skin.type, skin.subType, place),
        usedSkins = [new() { skinConfigId = skin.id }],
    };
}
