namespace Vantor;

/// <summary>The data with which each new player starts. It is stored in files.</summary>
public static class NewPlayerTemplate
{
    /// <summary>Reads the data with which each new player starts. Features add their buildings in files of their own, new-player.NAME.json.</summary>
    public static PlayerData ReadNewPlayer(string folder)
    {
        var player = ReadFile<PlayerData>(Path.Combine(folder, "new-player.json"));
        var buildingFiles = Directory.EnumerateFiles(folder, "new-player.*.json").Order(StringComparer.Ordinal);
        foreach (var file in buildingFiles)
            player.playerCity.buildingsData.AddRange(ReadFile<List<BuildingSaveData>>(file));

        AddLotsUnderBuildings(player.playerCity);
        return player;
    }

    static T ReadFile<T>(string path) => GameJson.Deserialize<T>(File.ReadAllText(path))!;

    /// <summary>Gives the player each lot on which a building stands, if the player doesn't own it yet.</summary>
    static void AddLotsUnderBuildings(PlayerCityData city)
    {
        var usedLotIds = city.buildingsData.Select(static building => building.lotConfigId).OfType<string>();
        foreach (var lotId in usedLotIds)
        {
            var isOwned = city.lotsData.Exists(lot => lot.lotConfigId == lotId);
            if (!isOwned)
                city.lotsData.Add(new() { lotConfigId = lotId });
        }
    }
}
