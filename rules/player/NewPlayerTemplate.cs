namespace Vantor;

/// <summary>The data with which each new player starts. It is stored in files.</summary>
public static class NewPlayerTemplate
{
    /// <summary>Reads the data with which each new player starts. Features add their buildings in files of their own, new-player.NAME.json.
    /// The lots under these buildings are added automatically.</summary>
    public static PlayerData ReadNewPlayer(string folder)
    {
        var player = GameJson.Deserialize<PlayerData>(File.ReadAllText(Path.Combine(folder, "new-player.json")))!;
        foreach (var file in Directory.EnumerateFiles(folder, "new-player.*.json").Order(StringComparer.Ordinal))
            player.playerCity.buildingsData.AddRange(GameJson.Deserialize<List<BuildingSaveData>>(File.ReadAllText(file))!);
        var city = player.playerCity;
        city.lotsData.AddRange(city.buildingsData
            .Select(static building => building.lotConfigId).OfType<string>()
            .Except(city.lotsData.Select(static lot => lot.lotConfigId))
            .Select(static lot => new LotSaveData { lotConfigId = lot }).ToArray());
        return player;
    }
}
