namespace Vantor.Server;

/// <summary>Creates sample players, who start in the middle or near the end of the game.</summary>
public static class SamplePlayerSeeder
{
    static readonly Lazy<ISampleSeeder[]> seeders = new(ImplementationFinder.CreateAll<ISampleSeeder>);

    /// <summary>Sets the level, money, city and items of a new sample player.
    /// Each feature adds its own data later, in <see cref="SeedDataOfAllFeatures"/>.</summary>
    public static void SeedInitialState(PlayerData state, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var (_, _, itemCount, buildingCount) = SamplePlayerGenerator.GetLevelAndAmounts(progress);
        SamplePlayerGenerator.SetLevelAndMoney(state, progress);

        var buildingSettings = settings.Get<DatabaseBuildingsScriptable>();
        SamplePlayerGenerator.FillCity(state.playerCity, buildingCount, state.playerStatus, buildingSettings, settings.Get<DatabaseLotsScriptable>(), now);
        RaiseBuildingLevels(state, progress, buildingSettings);

        // the level of the storage building limits how many materials and items the player can own
        var storage = state.playerCity.GetBuildingSaveData(BuildingType.DEPOSIT)!;
        buildingSettings.LinkBuildingToSettings(storage);
        state.playerWallet.materialsWallet.materialsLimitCount = GetCapacity(BenefitType.MATERIALSLOTS);

        state.playerInventory.itemsData.Clear();
        SamplePlayerGenerator.FillInventory(state.playerInventory, settings.Get<DatabaseItemsScriptable>(), itemCount, GetCapacity(BenefitType.SLOTS));

        // removes Big 5 items, because players can only win them in special auctions
        state.playerInventory.itemsData.RemoveAll(static item => item.itemConfig!.Data.IsBig5());

        int GetCapacity(BenefitType benefit) => (int)storage.GetBuildingData()!.GetBenefitValue(storage.minorLevel, benefit);
    }

    /// <summary>Raises some buildings to the highest level that the player can have: the storage and, for players near the end of the game, every third
    /// building.</summary>
    static void RaiseBuildingLevels(PlayerData state, SamplePlayerProgress progress, DatabaseBuildingsScriptable buildings)
    {
        foreach (var (index, building) in state.playerCity.buildingsData.Index())
        {
            var isStorage = building.buildingType == BuildingType.DEPOSIT;
            var isEveryThirdBuilding = index % 3 == 0;
            var mustRaiseLevel = isStorage || (progress == SamplePlayerProgress.Full && isEveryThirdBuilding);
            if (!mustRaiseLevel)
                continue;

            var path = buildings.GetBuildingPathById(building.buildingConfigId)?.Data;
            if (path is null)
                continue;

            var highestLevel = path.buildingsData.Last(level => state.playerStatus.CheckRequirements(level.requirementsData, state.playerCity));
            building.level = highestLevel.level;
        }
    }

    /// <summary>Lets each feature add its own data to a sample player, and fills the catalog of discovered items.</summary>
    public static void SeedDataOfAllFeatures(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        // the first access creates the catalog from all items that the player owns, so it must come before features move items elsewhere
        _ = player.DiscoveredItemCatalog;
        foreach (var seeder in seeders.Value)
        {
            seeder.AddSampleData(player, progress, settings, now);
            AddItemsToCatalog(player, settings, now);
        }

        player.Inventory.itemsData.ForEach(static item => item.isNew = false);
        CollectMilestoneRewards(player.DiscoveredItemCatalog, settings);
    }

    /// <summary>Marks the rewards of all reached milestones as collected, except the last one. Its reward can still be collected.</summary>
    static void CollectMilestoneRewards(ItemCatalogRecord catalog, Settings settings)
    {
        var discoveredCount = SettingsCatalogData.CountDiscoveredItems(catalog.kinds.Keys, settings.Get<DatabaseItemsScriptable>());
        var reachedMilestones = settings.Get<SettingsCatalogScriptable>().Data.milestones
            .Where(milestone => milestone.collectedAmount <= discoveredCount)
            .OrderBy(static milestone => milestone.collectedAmount);
        catalog.collectedMilestones = [.. reachedMilestones.SkipLast(1).Select(static milestone => milestone.id)];
    }

    /// <summary>Adds all items that the player owns, or has put into collections, to the catalog.</summary>
    static void AddItemsToCatalog(Player player, Settings settings, DateTime now)
    {
        var collectionSettings = settings.Get<SettingsCollectionsScriptable>().Data;
        var idsOfPlacedItems = from collection in player.Get<CollectionsRecord>().collections
                               from slot in collectionSettings.GetCollectionDataById(collection.collectionId)!.slotsData
                               where collection.timesCompleted > 0 || collection.SlotItemHasPlaced(slot.slotNumber)
                               select slot.itemConfigId;
        var idsOfOwnedItems = player.Inventory.itemsData.Select(static item => item.itemConfigId);

        var catalog = player.DiscoveredItemCatalog;
        string[] missingIds = [.. idsOfOwnedItems.Concat(idsOfPlacedItems).Except(catalog.kinds.Keys)];
        foreach (var itemConfigId in missingIds)
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = ItemState.NORMAL }, settings, now);
            catalog.AddItem(item, now);
        }
    }
}
