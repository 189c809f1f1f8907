namespace Vantor.Databases;

/// <summary>The settings of all kinds of items, linked to the collections, vehicle frames and seasons in which they are used.</summary>
public class DatabaseItemsScriptable() : SettingsContainerDatabase<SettingsItemScriptable, ItemData>("ItemsConfig", static id => new(id))
{
    /// <summary>The ids of the items that can be found in scavenge hunts.</summary>
    public HashSet<string> scavengeHuntItemIds = [];

    public IReadOnlyList<SettingsItemScriptable> items => RecordContainers;

    /// <summary>Returns the settings of a kind of item, or null if its id is unknown.</summary>
    public SettingsItemScriptable? GetItemById(string? id) => id is null ? null : FindContainer(id);

    /// <summary>Returns the settings of several kinds of items, in the order of the given ids. The entry for an unknown id is null.</summary>
    public List<SettingsItemScriptable?> GetItemsById(IEnumerable<string> ids) => [.. ids.Select(GetItemById)];

    public void AdjustItemReference(RuntimeItemData item) => item.itemConfig = GetItemById(item.itemConfigId);

    /// <summary>Links a single item to the settings of its kind.</summary>
    public void LinkItemToSettings(RuntimeItemData item) => AdjustItemReference(item);

    public void AdjustItemsReferences(IEnumerable<RuntimeItemData> items)
    {
        foreach (var item in items)
            LinkItemToSettings(item);
    }

    /// <summary>Creates a single item, and calculates its price and net worth.
    /// If no appraisal status is given, the item gets the usual one for its kind.</summary>
    public RuntimeItemData CreateRuntimeItem(string playerItemId, string id, DateTime acquired,
        ItemState state = ItemState.NORMAL, AppraisalStatus appraisalStatus = AppraisalStatus.NONE)
    {
        var item = new RuntimeItemData
        {
            playerItemId = playerItemId,
            itemConfigId = id,
            acquisitionDate = acquired,
            state = state,
            appraisalStatus = appraisalStatus,
        };
        UpdateValue(item);
        return item;
    }

    /// <summary>Calculates the price and net worth of an item. Call this whenever its state or appraisal status has changed.</summary>
    public void UpdateValue(RuntimeItemData item)
    {
        LinkItemToSettings(item);
        var kind = item.itemConfig?.Data;
        if (item.appraisalStatus == AppraisalStatus.NONE)
            item.appraisalStatus = ItemValueCalculator.GetAppraisalStatusItem(kind);

        var economy = ParentSettings?.Get<SettingsEconomyConfigScriptable>().Data ?? new EconomyConfigData();
        item.price = ItemValueCalculator.CalcPriceItem(kind, item.state, item.appraisalStatus, economy);
        item.networth = ItemValueCalculator.CalcNetworthItem(kind, item.state, item.appraisalStatus, economy);
    }

    public int GetAmountCategoryItem(string category) => CountCatalogItems(item => item.category == category);

    public int GetAmountFrameTypeItem(FrameType frameType) => CountCatalogItems(item => item.assemblyItemData?.frameType == frameType);

    public int GetTotalItems() => CountCatalogItems(static _ => true);

    int CountCatalogItems(Func<ItemData, bool> filter) => RecordContainers.Count(item => !item.Data.excludeFromCatalog && filter(item.Data));

    /// <summary>Returns all categories, in the order in which they first appear in the settings.</summary>
    public List<string> GetCategories()
    {
        var categories = RecordContainers.Select(static item => item.Data.category).Distinct();
        return [.. categories.Where(static category => !string.IsNullOrEmpty(category))];
    }

    ItemModelsData ItemModels => ParentSettings?.Get<SettingsItemModelsScriptable>().Data ?? new ItemModelsData();

    /// <summary>The asset address of a box model for the opening of boxes. The game doesn't use it at the moment.</summary>
    public string boxAnimationAddress => ItemModels.boxAnimationAddress;

    /// <summary>Returns the asset addresses of all models for trash and boxes, without duplicates.</summary>
    public List<string> GetAllBoxAndTrashItems()
    {
        var boxAddresses = ItemModels.boxTypesAddresses.Values.SelectMany(static addresses => addresses);
        return [.. ItemModels.trashItemAddresses.Concat(boxAddresses).Distinct()];
    }

    public bool IsBox(string address) => ItemModels.boxTypesAddresses.Values.Any(boxes => boxes.Contains(address));

    /// <summary>Returns the asset address of a random model for this type of box. Throws if there is none.</summary>
    public string GetRandomAddressForBox(BoxType boxType, Random random)
    {
        var addresses = ItemModels.boxTypesAddresses[boxType];
        return addresses[random.Next(addresses.Count)];
    }

    /// <summary>Links the items and the settings of collections, vehicle frames and seasons to each other.</summary>
    protected override void LinkRecords()
    {
        if (ParentSettings is null)
            return;

        var collections = ParentSettings.Get<SettingsCollectionsScriptable>().Data;
        var frames = ParentSettings.Get<SettingsFrameItemsConfigScriptable>().Data;
        var seasons = ParentSettings.Get<SettingsSeasonPassScriptable>().Data;
        foreach (var item in RecordContainers)
        {
            item.SetReferences(collections.GetCollectionsDataByItemId(item.Data.id));
            SetItemType(item, frames);
            item.SetIsRelicItem(seasons.IsRelicItem(item.Data.id));
        }

        foreach (var slot in collections.collections.SelectMany(static collection => collection.slotsData))
            slot.itemConfig = GetItemById(slot.itemConfigId);
        foreach (var part in frames.frameItems.SelectMany(static frame => frame.parts))
            part.itemConfig = GetItemById(part.itemConfigId);
    }

    /// <summary>Marks an item as a vehicle, the frame of one, a part for it, or a normal item.</summary>
    static void SetItemType(SettingsItemScriptable item, FrameItemsConfigData frames)
    {
        var id = item.Data.id;
        if (frames.allFrames.TryGetValue(id, out var frame))
            item.SetItemType(ItemType.FRAME, frame);
        else if (frames.allBuildableItems.TryGetValue(id, out var frameOfVehicle))
            item.SetItemType(ItemType.ASSEMBLED_ITEM, frameOfVehicle);
        else if (frames.allParts.Contains(id))
            item.SetItemType(ItemType.PART, frameData: null);
        else
            item.SetItemType(ItemType.NORMAL, frameData: null);
    }

    /// <summary>Marks all items that can be found in scavenge hunts. Call this when the map pins and item pools are loaded.</summary>
    public void InitializeScavengeItems()
    {
        if (ParentSettings is null)
            return;

        var mapPins = ParentSettings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        var itemPools = ParentSettings.Get<DatabaseAuctionPoolsScriptable>();
        foreach (var pin in mapPins)
        {
            var huntId = pin.scavengeHunt?.id;
            if (string.IsNullOrEmpty(huntId))
                continue;

            // the items of a scavenge hunt are in the item pool with the same id
            var huntedItems = itemPools.GetPoolById(huntId)?.items ?? [];
            scavengeHuntItemIds.UnionWith(huntedItems.Select(static item => item.itemConfigId));
        }

        foreach (var item in RecordContainers)
            item.Data.isScavengeHunt |= scavengeHuntItemIds.Contains(item.Data.id);
    }
}
