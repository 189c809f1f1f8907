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
        SamplePlayers.Grow(start.playerCity, buildings, start.playerStatus, settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), now);
        Raise(start, progress, settings.Get<DatabaseBuildingsScriptable>());
        var storage = start.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        settings.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(storage);
        start.playerWallet.materialsWallet.materialsLimitCount = Room(BenefitType.MATERIALSLOTS);
        SamplePlayers.Fill(start.playerInventory, settings.Get<DatabaseItemsScriptable>(), items, Room(BenefitType.SLOTS));
        // a great find comes from its own auction, and goes into its set
        start.playerInventory.itemsData.RemoveAll(static item => item.itemConfig!.Data.IsBig5());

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
        // the album begins with all that he owns, wherever that goes
        _ = player.Catalogue;
        foreach (var preparation in preparations.Value)
        {
            preparation.Prepare(player, progress, settings, now);
            Know(player, settings, now);
        }
        player.Inventory.itemsData.ForEach(static item => item.isNew = false);
        // the last box that his album has earned him waits
        var known = SettingsCatalogData.CountDiscovered(player.Catalogue.kinds.Keys, settings.Get<DatabaseItemsScriptable>());
        player.Catalogue.collectedMilestones = [.. settings.Get<SettingsCatalogScriptable>().Data.milestones.Where(box => box.collectedAmount <= known).OrderBy(static box => box.collectedAmount).SkipLast(1).Select(static box => box.id)];
    }

    /// <summary>Whatever he owns or has shown stands in his album.</summary>
    static void Know(Player player, Settings settings, DateTime now)
    {
        var shown = from save in player.Get<PlayerCollections>().collections
                    from slot in settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(save.collectionId)!.slotsData
                    where save.timesCompleted > 0 || save.SlotItemHasPlaced(slot.slotNumber)
                    select slot.itemConfigId;
        foreach (var kind in player.Inventory.itemsData.Select(static item => item.itemConfigId).Concat(shown).Except(player.Catalogue.kinds.Keys).ToArray())
            player.Catalogue.Note(Items.Complete(new() { itemConfigId = kind, state = ItemState.NORMAL }, settings, now), now);
    }
}
