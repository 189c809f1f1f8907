namespace Vantor.Server;

/// <summary>Adds skins to the cities and galleries that a player visits.</summary>
public sealed class SkinCityVisitBuilder : ICityVisitBuilder
{
    const int LevelOfGallerySkins = 13;

    /// <summary>The level at which made-up players can have their first skins. Each further level allows more.</summary>
    const int LevelOfFirst = 9;

    public void AddTo(VisitCityData visit, Player other) => visit.playerSkins = other.Get<PlayerSkinsData>();

    public void AddTo(VisitCityData visit, BotPlayer bot, Settings settings, DateTime now)
    {
        var (all, level) = (settings.Get<SettingsSkinsScriptable>().Data.skins, bot.GetLevel(now));
        DressGallery(visit, [.. all.Where(static skin => skin.type == SkinType.INTERN_GALLERY)], level);
        foreach (var skin in all)
            if (skin.type != SkinType.INTERN_GALLERY && (bot.Skins?.Contains(skin.id) ?? bot.GetRandom(skin.id).Next(LevelOfFirst, 100) < level))
                Dress(visit, skin);
    }

    /// <summary>Adds skins to the gallery rooms of players with a high level.</summary>
    static void DressGallery(VisitCityData visit, SettingsSkinData[] skins, int level)
    {
        var worn = new SkinTypeAndPlacement { type = SkinType.INTERN_GALLERY };
        for (var index = 0; index < skins.Length && level >= LevelOfGallerySkins; index++)
        {
            visit.playerSkins.unlocked.Add(new() { skinConfigId = skins[index].id });
            for (var room = 1 + (level + index) % 2; room <= 6; room += 2)
                worn.placement.Add(new()
                {
                    id = SkinPlacementData.CreateId(skins[index].type, skins[index].subType, $"room{room}"),
                    usedSkins = [new() { skinConfigId = skins[index].id }],
                });
        }
        visit.playerSkins.applied.Add(worn);
    }

    /// <summary>Applies a skin to a city. A skin for a building type goes to the first building of that type.</summary>
    static void Dress(VisitCityData visit, SettingsSkinData skin)
    {
        visit.playerSkins.unlocked.Add(new() { skinConfigId = skin.id });
        var building = visit.playerCity.buildingsData.Find(building => building.buildingType.ToString() == skin.type.ToString())?.playerBuildingId;
        if (visit.playerSkins.applied.Find(one => one.type == skin.type) is not { } kind)
            visit.playerSkins.applied.Add(kind = new() { type = skin.type });
        var place = SkinPlacementData.CreateId(skin.type, skin.subType, building ?? "");
        if (!kind.placement.Exists(one => one.id == place))
            kind.placement.Add(new() { id = place, usedSkins = [new() { skinConfigId = skin.id }] });
    }
}
