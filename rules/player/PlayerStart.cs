namespace Vantor;

public static class PlayerStart
{
    /// <summary>What every player begins with. A feature's buildings stand in a file of their own, new-player.NAME.json.</summary>
    public static PlayerData Read(string folder)
    {
        var start = GameJson.Read<PlayerData>(File.ReadAllText(Path.Combine(folder, "new-player.json")))!;
        foreach (var file in Directory.EnumerateFiles(folder, "new-player.*.json").Order(StringComparer.Ordinal))
            start.playerCity.buildingsData.AddRange(GameJson.Read<List<BuildingSaveData>>(File.ReadAllText(file))!);
        return start;
    }
}
