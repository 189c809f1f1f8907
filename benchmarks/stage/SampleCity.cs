namespace Vantor;

/// <summary>Provides a city for scenes that are opened on their own, before a player has signed in.</summary>
public static class SampleCity
{
    /// <summary>Gives the game the data of a new player, unless a player is loaded already.</summary>
    public static void EnsurePlayerExists()
    {
        var player = GameData.Get<RuntimePlayerDataScriptable>();
        if (player.Data.id.Length > 0 || player.Data.playerCity.lotsData.Count > 0)
            return;

        GameTimeController.SetServerCurrentTime(World.Current.Clock.GetUtcNow().UtcDateTime);
        Log.Info("Nobody has signed in: this is a prepared player");
        player.Data = NewPlayerTemplate.ReadNewPlayer(ContentFolder.GetSubfolderPath("server"));
        LinkToSettings(player.Data.playerCity);
        LinkToSettings(player.Data.playerInventory);
        GameData.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
    }

    /// <summary>Gives every item an id and a date, and links it to its settings.</summary>
    static void LinkToSettings(PlayerInventoryData inventory)
    {
        GameData.Items.AdjustItemsReferences(inventory.itemsData);
        foreach (var (index, item) in inventory.itemsData.Index())
        {
            item.playerItemId = $"item_{index + 1}";
            item.acquisitionDate = GameTimeController.GetServerCurrentTime();

            // reading this property stores the status in the item, and updates its price
            _ = item.AppraisalStatus;
        }
    }

    /// <summary>Adds buildings to a city as if its owner had the highest sample level. All buildings work, and houses and decorations fill the free
    /// lots.</summary>
    public static void AddBuildings(PlayerCityData city, int buildingCount)
    {
        var owner = new PlayerStatusData { level = SamplePlayerGenerator.GetLevelAndAmounts(SamplePlayerProgress.Full).Level };
        SamplePlayerGenerator.FillCity(city, buildingCount, owner,
            GameData.Get<DatabaseBuildingsScriptable>(), GameData.Get<DatabaseLotsScriptable>(), GameTimeController.GetServerCurrentTime());
        LinkToSettings(city);
    }

    /// <summary>Unlocks all skins for the player, and applies each one to the place that it is made for.</summary>
    public static void ApplySkins(PlayerData player)
    {
        var skins = GameData.Get<SettingsSkinsScriptable>().Data.skins;
        player.playerSkins.unlocked = [.. skins.Select(static skin => new SkinData { skinConfigId = skin.id, settingsSkinData = skin })];
        player.playerSkins.applied = [.. skins.GroupBy(static skin => skin.type).Select(skinsOfType => new SkinTypeAndPlacement
        {
            type = skinsOfType.Key,
            placement = [.. skinsOfType.Select(skin => CreatePlacement(skin, player.playerCity))],
        })];
    }

    /// <summary>Applies a skin to its place. For the skin of a building, this is the city's first building of that type.</summary>
    static SkinPlacementData CreatePlacement(SettingsSkinData skin, PlayerCityData city)
    {
        // the type of such a skin has the same name as the type of the building
        var building = city.buildingsData.Find(building => building.buildingType.ToString() == skin.type.ToString());
        var buildingId = building?.playerBuildingId ?? "";
        var placeId = RuntimePlayerSkinsScriptable.GetPlacement(skin.type, skin.subType, buildingId);
        return new() { id = placeId, usedSkins = [new() { skinConfigId = skin.id }] };
    }

    /// <summary>Gives every building and statue of a city an id, and links them to their settings.</summary>
    public static void LinkToSettings(PlayerCityData city)
    {
        for (var index = 0; index < city.buildingsData.Count; index++)
            city.buildingsData[index].playerBuildingId = $"building_{index + 1}";
        for (var index = 0; index < city.statuesData.Count; index++)
            city.statuesData[index].playerBuildingId = $"statue_{index + 1}";
        city.LinkToSettings(GameData.Get<DatabaseBuildingsScriptable>(), GameData.Get<DatabaseLotsScriptable>(),
            GameData.Get<DatabaseStatueBuildingsScriptable>());
    }
}
