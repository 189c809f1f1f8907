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
        SamplePlayers.Grow(start.playerCity, buildings, settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), now);
        Raise(start, progress, settings.Get<DatabaseBuildingsScriptable>());
        var storage = start.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        settings.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(storage);
        start.playerWallet.materialsWallet.materialsLimitCount = Room(BenefitType.MATERIALSLOTS);
        SamplePlayers.Fill(start.playerInventory, settings.Get<DatabaseItemsScriptable>(), items, Room(BenefitType.SLOTS));

        int Room(BenefitType benefit) => (int)storage.GetBuildingData()!.GetBenefitValue(storage.minorLevel, benefit);
    }

    /// <summary>The storage stands as high as the player's level allows, and so does every third building of who has nearly everything.</summary>
    static void Raise(PlayerData start, SampleProgress progress, DatabaseBuildingsScriptable paths)
    {
        foreach (var (index, building) in start.playerCity.buildingsData.Index())
            if ((building.buildingType == BuildingType.DEPOSIT || progress == SampleProgress.Full && index % 3 == 0) && paths.GetBuildingPathById(building.buildingConfigId)?.Data is { } path)
                building.level = path.buildingsData.Last(level => start.playerStatus.CheckRequirements(level.requirementsData, start.playerCity)).level;
    }

    public static void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        foreach (var preparation in preparations.Value)
            preparation.Prepare(player, progress, settings, now);
    }
}
