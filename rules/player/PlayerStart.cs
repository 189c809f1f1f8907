namespace Vantor;

public static class PlayerStart
{
    /// <summary>What every player begins with. A feature's buildings stand in a file of their own, new-player.NAME.json; the lots that they name are his, too.</summary>
    public static PlayerData Read(string folder)
    {
        var start = GameJson.Read<PlayerData>(File.ReadAllText(Path.Combine(folder, "new-player.json")))!;
        foreach (var file in Directory.EnumerateFiles(folder, "new-player.*.json").Order(StringComparer.Ordinal))
            start.playerCity.buildingsData.AddRange(GameJson.Read<List<BuildingSaveData>>(File.ReadAllText(file))!);
        var city = start.playerCity;
        city.lotsData.AddRange(city.buildingsData.Select(static building => building.lotConfigId).OfType<string>().Except(city.lotsData.Select(static lot => lot.lotConfigId)).Select(static lot => new LotSaveData { lotConfigId = lot }).ToArray());
        return start;
    }
}
