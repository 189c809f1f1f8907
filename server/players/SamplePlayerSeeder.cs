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
        state.playerWallet.materialsWallet.materialsLimitCount = GetStorageCapacity(BenefitType.MATERIALSLOTS);

        state.playerInventory.itemsData.Clear();
        SamplePlayerGenerator.FillInventory(state.playerInventory, settings.Get<DatabaseItemsScriptable>(), itemCount, GetStorageCapacity(BenefitType.SLOTS));

        // removes Big 5 items, because players can only win them in special auctions
        state.playerInventory.itemsData.RemoveAll(static item => item.itemConfig!.Data.IsBig5());

        int GetStorageCapacity(BenefitType benefit) => (int)storage.GetBuildingData()!.GetBenefitValue(storage.minorLevel, benefit);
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
        // comes first, because the features move some items from the storage to other places
        player.StartItemCatalog();
        foreach (var seeder in seeders.Value)
        {
            seeder.AddSampleData(player, progress, settings, now);

            // some of the next features look for the new items in the catalog
            AddItemsToCatalog(player, settings, now);
        }

        foreach (var item in player.Inventory.itemsData)
            item.isNew = false;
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
        var ownedItemIds = player.Inventory.itemsData.Select(static item => item.itemConfigId);
        var placedItemIds = player.Get<CollectionsRecord>().collections.SelectMany(collection => GetPlacedItemIds(collection, settings));
        var catalog = player.DiscoveredItemCatalog;
        string[] missingIds = [.. ownedItemIds.Concat(placedItemIds).Except(catalog.kinds.Keys)];
        foreach (var itemConfigId in missingIds)
        {
            // the catalog needs an item, because the item's state decides whether it unlocks a story
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = ItemState.NORMAL }, settings, now);
            catalog.AddItem(item, now);
        }
    }

    /// <summary>Returns the ids of the items that the player has put into a collection.
    /// If the collection was completed once, these are all its items.</summary>
    static IEnumerable<string> GetPlacedItemIds(CollectionSaveData collection, Settings settings)
    {
        var slots = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collection.collectionId)!.slotsData;
        var wasCompleted = collection.timesCompleted > 0;
        var filledSlots = slots.Where(slot => wasCompleted || collection.SlotItemHasPlaced(slot.slotNumber));
        return filledSlots.Select(static slot => slot.itemConfigId);
    }
}
