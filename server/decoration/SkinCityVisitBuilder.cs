namespace Vantor.Server;

/// <summary>Adds skins to the cities and galleries that a player visits. A skin changes the look of a building, a gallery room or the city.</summary>
public sealed class SkinCityVisitBuilder : ICityVisitBuilder
{
    const int MinLevelForGallerySkins = 13;

    /// <summary>Random skins appear only in the cities of made-up players above this level. Each further level allows more skins.</summary>
    const int MinLevelForSkins = 9;

    public void AddToVisitedCity(VisitCityData visit, Player cityOwner) => visit.playerSkins = cityOwner.Get<PlayerSkinsData>();

    public void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now)
    {
        var all = settings.Get<SettingsSkinsScriptable>().Data.skins;
        var level = cityOwner.GetLevel(now);
        AddGallerySkins(visit, [.. all.Where(static skin => skin.type == SkinType.INTERN_GALLERY)], level);
        foreach (var skin in all)
            if (skin.type != SkinType.INTERN_GALLERY
                && (cityOwner.CitySkinIds?.Contains(skin.id) ?? cityOwner.GetRandom(skin.id).Next(MinLevelForSkins, 100) < level))
                ApplySkin(visit, skin);
    }

    /// <summary>Adds skins to the gallery rooms of made-up players with a high level.</summary>
    static void AddGallerySkins(VisitCityData visit, SettingsSkinData[] skins, int level)
    {
        var appliedSkins = new SkinTypeAndPlacement { type = SkinType.INTERN_GALLERY };
        for (var index = 0; index < skins.Length && level >= MinLevelForGallerySkins; index++)
        {
            visit.playerSkins.unlocked.Add(new() { skinConfigId = skins[index].id });
            for (var room = 1 + (level + index) % 2; room <= 6; room += 2)
                appliedSkins.placement.Add(new()
                {
                    id = SkinPlacementData.CreatePlacementId(skins[index].type, skins[index].subType, $"room{room}"),
                    usedSkins = [new() { skinConfigId = skins[index].id }],
                });
        }

        visit.playerSkins.applied.Add(appliedSkins);
    }

    /// <summary>Applies a skin to a city. A skin for a building type goes to the first building of that type.</summary>
    static void ApplySkin(VisitCityData visit, SettingsSkinData skin)
    {
        visit.playerSkins.unlocked.Add(new() { skinConfigId = skin.id });
        var building = visit.playerCity.buildingsData.Find(building => building.buildingType.ToString() == skin.type.ToString())?.playerBuildingId;
        if (visit.playerSkins.applied.Find(one => one.type == skin.type) is not { } appliedSkins)
            visit.playerSkins.applied.Add(appliedSkins = new() { type = skin.type });
        var placementId = SkinPlacementData.CreatePlacementId(skin.type, skin.subType, building ?? "");
        if (!appliedSkins.placement.Exists(one => one.id == placementId))
            appliedSkins.placement.Add(new() { id = placementId, usedSkins = [new() { skinConfigId = skin.id }] });
    }
}
