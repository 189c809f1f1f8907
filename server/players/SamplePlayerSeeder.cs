namespace Vantor.Server;

/// <summary>Creates sample players, who start in the middle or near the end of the game.</summary>
public static class SamplePlayerSeeder
{
    static readonly Lazy<ISampleSeeder[]> seeders = new(ImplementationFinder.CreateAll<ISampleSeeder>);

    /// <summary>Sets the level, money, city and items of a new sample player.
    /// Each feature adds its own data later, in <see cref="SeedDataOfAllFeatures"/>.</summary>
    public static void SeedInitialState(PlayerData state, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var (_, _, items, buildings) = SamplePlayerGenerator.GetLevelAndAmounts(progress);
        SamplePlayerGenerator.SetLevelAndMoney(state, progress);
        state.playerInventory.itemsData.Clear();
        SamplePlayerGenerator.FillCity(state.playerCity, buildings, state.playerStatus,
            settings.Get<DatabaseBuildingsScriptable>(), settings.Get<DatabaseLotsScriptable>(), now);
        RaiseBuildingLevels(state, progress, settings.Get<DatabaseBuildingsScriptable>());
        var storage = state.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        settings.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(storage);
        state.playerWallet.materialsWallet.materialsLimitCount = GetCapacity(BenefitType.MATERIALSLOTS);
        SamplePlayerGenerator.FillInventory(state.playerInventory, settings.Get<DatabaseItemsScriptable>(), items, GetCapacity(BenefitType.SLOTS));

        // removes Big 5 items, because players can only win them in special auctions
        state.playerInventory.itemsData.RemoveAll(static item => item.itemConfig!.Data.IsBig5());

        int GetCapacity(BenefitType benefit) => (int)storage.GetBuildingData()!.GetBenefitValue(storage.minorLevel, benefit);
    }

    /// <summary>Raises some buildings to the highest level that the player can have: the storage and, for players near the end of the game, every third
    /// building.</summary>
    static void RaiseBuildingLevels(PlayerData state, SamplePlayerProgress progress, DatabaseBuildingsScriptable buildings)
    {
        foreach (var (index, building) in state.playerCity.buildingsData.Index())
            if ((building.buildingType == BuildingType.DEPOSIT || progress == SamplePlayerProgress.Full && index % 3 == 0)
                && buildings.GetBuildingPathById(building.buildingConfigId)?.Data is { } path)
                building.level = path.buildingsData.Last(level => state.playerStatus.CheckRequirements(level.requirementsData, state.playerCity)).level;
    }

    public static void SeedDataOfAllFeatures(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        // creates the catalog from all items that the player owns, before features move items elsewhere
        _ = player.DiscoveredItemCatalog;
        foreach (var seeder in seeders.Value)
        {
            seeder.AddSampleData(player, progress, settings, now);
            AddItemsToCatalog(player, settings, now);
        }

        player.Inventory.itemsData.ForEach(static item => item.isNew = false);

        // marks the rewards of all reached milestones as collected, except the last one
        var discoveredCount = SettingsCatalogData.CountDiscoveredItems(player.DiscoveredItemCatalog.kinds.Keys, settings.Get<DatabaseItemsScriptable>());
        player.DiscoveredItemCatalog.collectedMilestones = [.. settings.Get<SettingsCatalogScriptable>().Data.milestones
            .Where(milestone => milestone.collectedAmount <= discoveredCount)
            .OrderBy(static milestone => milestone.collectedAmount).SkipLast(1)
            .Select(static milestone => milestone.id)];
    }

    /// <summary>Adds all items that the player owns, or has put into collections, to the catalog.</summary>
    static void AddItemsToCatalog(Player player, Settings settings, DateTime now)
    {
        var placedItems = from save in player.Get<CollectionsRecord>().collections
                          from slot in settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(save.collectionId)!.slotsData
                          where save.timesCompleted > 0 || save.SlotItemHasPlaced(slot.slotNumber)
                          select slot.itemConfigId;
        var ownedItems = player.Inventory.itemsData.Select(static item => item.itemConfigId);
        foreach (var itemConfigId in ownedItems.Concat(placedItems).Except(player.DiscoveredItemCatalog.kinds.Keys).ToArray())
            player.DiscoveredItemCatalog
                .AddItem(ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = ItemState.NORMAL }, settings, now), now);
    }
}
