namespace Vantor.Databases;

/// <summary>All kinds of items, and what collections, workshops and seasons make of them.</summary>
public class DatabaseItemsScriptable() : ContainersDatabase<SettingsItemScriptable, ItemData>("ItemsConfig", static id => new(id))
{
    /// <summary>The kinds that a scavenge hunt can ask for.</summary>
    public HashSet<string> scavengeHuntItemIds = [];

    public IReadOnlyList<SettingsItemScriptable> items => Containers;

    /// <summary>None for a kind that nobody knows.</summary>
    public SettingsItemScriptable? GetItemById(string? id) => id is null ? null : Find(id);

    /// <summary>In the same order, with none for the unknown.</summary>
    public List<SettingsItemScriptable?> GetItemsById(IEnumerable<string> ids) => [.. ids.Select(GetItemById)];

    /// <summary>Links an item to its kind.</summary>
    public void AdjustItemReference(RuntimeItemData item) => item.itemConfig = GetItemById(item.itemConfigId);

    public void AdjustItemsReferences(IEnumerable<RuntimeItemData> items)
    {
        foreach (var item in items)
            AdjustItemReference(item);
    }

    /// <summary>An item of a kind, worth what its state and appraisal leave; without an appraisal its kind says what is known.</summary>
    public RuntimeItemData CreateRuntimeItem(string playerItemId, string id, DateTime acquired, ItemState state = ItemState.NORMAL, AppraisalStatus appraisalStatus = AppraisalStatus.NONE)
    {
        var item = new RuntimeItemData { playerItemId = playerItemId, itemConfigId = id, acquisitionDate = acquired, state = state, appraisalStatus = appraisalStatus };
        ValueAnew(item);
        return item;
    }

    /// <summary>Gives an item the worth that its state and appraisal leave. Whoever changes one of them asks for it.</summary>
    public void ValueAnew(RuntimeItemData item)
    {
        AdjustItemReference(item);
        var kind = item.itemConfig?.Data;
        var economy = Settings?.Get<SettingsEconomyConfigScriptable>().Data ?? new EconomyConfigData();
        if (item.appraisalStatus == AppraisalStatus.NONE)
            item.appraisalStatus = ItemValue.GetAppraisalStatusItem(kind);
        item.price = ItemValue.CalcPriceItem(kind, item.state, item.appraisalStatus, economy);
        item.networth = ItemValue.CalcNetworthItem(kind, item.state, item.appraisalStatus, economy);
    }

    public int GetAmountCategoryItem(string category) => CountInCatalog(item => item.category == category);

    public int GetAmountFrameTypeItem(FrameType frameType) => CountInCatalog(item => item.assemblyItemData?.frameType == frameType);

    public int GetTotalItems() => CountInCatalog(static _ => true);

    int CountInCatalog(Func<ItemData, bool> counts) => Containers.Count(item => !item.Data.excludeFromCatalog && counts(item.Data));

    /// <summary>The categories in the order in which the items name them.</summary>
    public List<string> GetCategories() => [.. Containers.Select(static item => item.Data.category).Where(static category => !string.IsNullOrEmpty(category)).Distinct()];

    ItemModelsData Models => Settings?.Get<SettingsItemModelsScriptable>().Data ?? new ItemModelsData();

    /// <summary>The box that opens for the player.</summary>
    public string boxAnimationAddress => Models.boxAnimationAddress;

    /// <summary>The models of all trash and boxes, each once.</summary>
    public List<string> GetAllBoxAndTrashItems() => [.. Models.trashItemAddresses.Concat(Models.boxTypesAddresses.Values.SelectMany(static boxes => boxes)).Distinct()];

    public bool IsBox(string address) => Models.boxTypesAddresses.Values.Any(boxes => boxes.Contains(address));

    /// <summary>One of the models of a kind of box, which must have some.</summary>
    public string GetRandomAddressForBox(BoxType boxType, Random chance)
    {
        var boxes = Models.boxTypesAddresses[boxType];
        return boxes[chance.Next(boxes.Count)];
    }

    protected override void Link()
    {
        if (Settings is null)
            return;
        var collections = Settings.Get<SettingsCollectionsScriptable>().Data;
        var frames = Settings.Get<SettingsFrameItemsConfigScriptable>().Data;
        var seasons = Settings.Get<SettingsSeasonPassScriptable>().Data;
        foreach (var item in Containers)
        {
            var id = item.Data.id;
            item.SetReferences(collections.GetCollectionsDataByItemId(id));
            if (frames.allFrames.TryGetValue(id, out var frame))
                item.SetItemType(ItemType.FRAME, frame);
            else if (frames.allBuildableItems.TryGetValue(id, out var built))
                item.SetItemType(ItemType.ASSEMBLED_ITEM, built);
            else
                item.SetItemType(frames.allParts.Contains(id) ? ItemType.PART : ItemType.NORMAL, null);
            item.SetIsRelicItem(seasons.IsRelicItem(id));
        }
        foreach (var slot in collections.collections.SelectMany(static collection => collection.slotsData))
            slot.itemConfig = GetItemById(slot.itemConfigId);
        foreach (var part in frames.frameItems.SelectMany(static frame => frame.parts))
            part.itemConfig = GetItemById(part.itemConfigId);
    }

    /// <summary>Marks what scavenge hunts ask for, once pins and pools are there.</summary>
    public void InitializeScavengeItems()
    {
        if (Settings is null)
            return;
        var pools = Settings.Get<DatabaseAuctionPoolsScriptable>();
        foreach (var pin in Settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData)
            if (pin.scavengeHunt is { id.Length: > 0 } hunt && pools.GetPoolById(hunt.id) is { } pool)
                scavengeHuntItemIds.UnionWith(pool.items.Select(static item => item.itemConfigId));
        foreach (var item in Containers)
            item.Data.isScavengeHunt |= scavengeHuntItemIds.Contains(item.Data.id);
    }
}
