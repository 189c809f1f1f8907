namespace Vantor;

public static class NewPlayerTemplate
{
    /// <summary>Reads the data with which each new player starts. A feature can add buildings in its own file,
    /// new-player.NAME.json. Their lots are added automatically.</summary>
    public static PlayerData Read(string folder)
    {
        var start = GameJson.Read<PlayerData>(File.ReadAllText(Path.Combine(folder, "new-player.json")))!;
        foreach (var file in Directory.EnumerateFiles(folder, "new-player.*.json").Order(StringComparer.Ordinal))
            start.playerCity.buildingsData.AddRange(GameJson.Read<List<BuildingSaveData>>(File.ReadAllText(file))!);
        var city = start.playerCity;
        city.lotsData.AddRange(city.buildingsData
            .Select(static building => building.lotConfigId).OfType<string>()
            .Except(city.lotsData.Select(static lot => lot.lotConfigId))
            .Select(static lot => new LotSaveData { lotConfigId = lot }).ToArray());
        return start;
    }
}
