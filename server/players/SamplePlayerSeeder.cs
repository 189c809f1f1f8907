namespace Vantor.Server;

/// <summary>Creates sample players, who start in the middle or near the end of the game.</summary>
public static class SamplePlayerSeeder
{
    static readonly Lazy<ISampleSeeder[]> preparations = new(Kinds.CreateAll<ISampleSeeder>);

    /// <summary>Raises the initial state of a new player to the given progress. The features add their data later, in <see cref="Seed"/>.</summary>
    public static void RaiseInitialState(PlayerData start, SampleProgress progress, Settings settings, DateTime now)
    {
        var (_, _, items, buildings) = SamplePlayerGenerator.GetAmounts(progress);
        SamplePlayerGenerator.SetLevelAndMoney(start, progress);
        start.playerInventory.itemsData.Clear();
        SamplePlayerGenerator.FillCity(start.playerCity, buildings, start.playerStatus,
            settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), now);
        Raise(start, progress, settings.Get<DatabaseBuildingsScriptable>());
        var storage = start.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        settings.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(storage);
        start.playerWallet.materialsWallet.materialsLimitCount = Room(BenefitType.MATERIALSLOTS);
        SamplePlayerGenerator.FillInventory(start.playerInventory, settings.Get<DatabaseItemsScriptable>(), items, Room(BenefitType.SLOTS));
        // removes Big 5 items, which players can only win in their own auctions
        start.playerInventory.itemsData.RemoveAll(static item => item.itemConfig!.Data.IsBig5());

        int Room(BenefitType benefit) => (int)storage.GetBuildingData()!.GetBenefitValue(storage.minorLevel, benefit);
    }

    /// <summary>Raises the storage to the highest level that the player can have. With full progress, also raises every third building.</summary>
    static void Raise(PlayerData start, SampleProgress progress, DatabaseBuildingsScriptable paths)
    {
        foreach (var (index, building) in start.playerCity.buildingsData.Index())
            if ((building.buildingType == BuildingType.DEPOSIT || progress == SampleProgress.Full && index % 3 == 0)
                && paths.GetBuildingPathById(building.buildingConfigId)?.Data is { } path)
                building.level = path.buildingsData.Last(level => start.playerStatus.CheckRequirements(level.requirementsData, start.playerCity)).level;
    }

    public static void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        // creates the catalogue from all items that the player owns, before features move them elsewhere
        _ = player.Catalogue;
        foreach (var preparation in preparations.Value)
        {
            preparation.Seed(player, progress, settings, now);
            Know(player, settings, now);
        }
        player.Inventory.itemsData.ForEach(static item => item.isNew = false);
        // leaves the reward of the last reached milestone uncollected
        var known = SettingsCatalogData.CountDiscovered(player.Catalogue.kinds.Keys, settings.Get<DatabaseItemsScriptable>());
        player.Catalogue.collectedMilestones = [.. settings.Get<SettingsCatalogScriptable>().Data.milestones
            .Where(box => box.collectedAmount <= known)
            .OrderBy(static box => box.collectedAmount).SkipLast(1)
            .Select(static box => box.id)];
    }

    /// <summary>Adds all items that the player owns or has put into collections to the catalogue.</summary>
    static void Know(Player player, Settings settings, DateTime now)
    {
        var shown = from save in player.Get<CollectionsRecord>().collections
                    from slot in settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(save.collectionId)!.slotsData
                    where save.timesCompleted > 0 || save.SlotItemHasPlaced(slot.slotNumber)
                    select slot.itemConfigId;
        foreach (var kind in player.Inventory.itemsData.Select(static item => item.itemConfigId).Concat(shown).Except(player.Catalogue.kinds.Keys).ToArray())
            player.Catalogue.AddItem(ItemFactory.Initialize(new() { itemConfigId = kind, state = ItemState.NORMAL }, settings, now), now);
    }
}
