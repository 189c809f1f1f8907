namespace Vantor.Server;

/// <summary>Makes a player who begins in the middle of the game, or near its end.</summary>
public static class PreparedPlayers
{
    static readonly Lazy<IPreparation[]> preparations = new(Kinds.Make<IPreparation>);

    /// <summary>Changes what every player begins with. What features add comes to the player himself, afterwards.</summary>
    public static void Grow(PlayerData start, SampleProgress progress, Settings settings, DateTime now)
    {
        var (_, _, items, buildings) = SamplePlayers.MeasureOf(progress);
        SamplePlayers.Enrich(start, progress);
        start.playerInventory.itemsData.Clear();
        SamplePlayers.Fill(start.playerInventory, settings.Get<DatabaseItemsScriptable>(), items, items * 5 / 4);
        SamplePlayers.Grow(start.playerCity, buildings, settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), now);
        if (progress == SampleProgress.Full)
            RaiseSome(start, settings.Get<DatabaseBuildingsScriptable>());
    }

    /// <summary>Every third building stands as high as the player's level allows.</summary>
    static void RaiseSome(PlayerData start, DatabaseBuildingsScriptable paths)
    {
        for (var index = 0; index < start.playerCity.buildingsData.Count; index += 3)
            if (start.playerCity.buildingsData[index] is var building && paths.GetBuildingPathById(building.buildingConfigId)?.Data is { } path)
                building.level = path.buildingsData.Last(level => start.playerStatus.CheckRequirements(level.requirementsData, start.playerCity)).level;
    }

    public static void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        foreach (var preparation in preparations.Value)
            preparation.Prepare(player, progress, settings, now);
    }
}
