namespace Vantor.RuntimeData;

/// <summary>One player's collections, and the current selection on the collection pages.</summary>
public class RuntimeCollectionScriptableData
{
    const string LastBigFiveKey = "lastBigFiveCollectionAddedItem";

    /// <summary>True while the popup about new collections is open.</summary>
    public static bool globalCollectionPageIsOpen;

    /// <summary>The id of the player's collection building. Empty if the collections belong to another player.</summary>
    public string playerBuildingId = "";
    public List<CollectionSaveData> collectionsSaveData = [];

    /// <summary>The selected tab of the collection page. If it is <see cref="CollectionType.NONE"/>, the page selects a tab when it opens.</summary>
    public CollectionType selectedTab = CollectionType.NONE;
    public string selectedSubTab = "";
    public RuntimeScoutDataOld scout = new();

    public CollectionItemData? selectedSlotCollection { get; private set; }
    public CollectionData? selectedCollectionData { get; private set; }
    public CollectionSaveData? selectedCollectionSaveData { get; private set; }

    /// <summary>The number of the slot that the player has selected in the collection, or -1 if none is selected.</summary>
    public int selectedItemIndex { get; private set; } = -1;

    /// <summary>
    /// The id of the auction that is most likely to contain one of the items that the player's scout is looking for. Null if no scout is active.
    /// </summary>
    public string? ScoutChosenGameplayId { get; set; }

    /// <summary>The id of the Big 5 collection to which the player last added an item. It is stored on this device.</summary>
    public static string lastBigFiveCollectionAddedItem
    {
        get => PlayerPrefs.GetString(LastBigFiveKey);
        set => PlayerPrefs.SetString(LastBigFiveKey, value);
    }

    static readonly IItemsInTransit[] itemsInTransit = ImplementationFinder.CreateAll<IItemsInTransit>();

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    // --- server requests

    public Task<WebResult<ResponsePostAddItem>> AddItemCollection(string collectionId, int addItemSlotNumber, bool isBigFive) =>
        CollectionRequests.RequestPostAddItem(playerBuildingId, collectionId, addItemSlotNumber, isBigFive);

    public Task<WebResult<ResponsePostCollectReward>> CollectRewardCollection(string collectionId) =>
        CollectionRequests.RequestPostCollectReward(playerBuildingId, collectionId);

    /// <summary>Hires a scout who looks for the missing items of a collection.</summary>
    public async Task<WebResult<ResponsePostBuyScout>> BuyScout(string collectionId)
    {
        var result = await CollectionRequests.RequestPostBuyScout(playerBuildingId, collectionId);
        if (result.TryGetResponse(out var response))
            scout = response.scout ?? scout;
        return result;
    }

    // --- collection data

    /// <summary>Replaces the collections with those of the server's response. The current selection is kept.</summary>
    public void FillBuildingRuntimeData(string playerBuildingId, IEnumerable<CollectionSaveData>? collectionsSaveData, RuntimeScoutDataOld? scout)
    {
        this.playerBuildingId = playerBuildingId;
        this.scout = scout ?? new();
        this.collectionsSaveData = [.. collectionsSaveData ?? []];
        foreach (var save in this.collectionsSaveData)
            LinkToSettings(save);
        UpdateSelection();
    }

    /// <summary>Gives the selected collection, and its cell on the collection page, the progress that the server has sent.</summary>
    void UpdateSelection()
    {
        selectedCollectionSaveData = FindUpdatedSave(selectedCollectionData, selectedCollectionSaveData);
        var selectedCell = selectedSlotCollection;
        selectedCell?.collectionSaveData = FindUpdatedSave(selectedCell.collectionData, selectedCell.collectionSaveData);
    }

    /// <summary>Returns the new progress of a collection, or the previous one if the server hasn't sent this collection.</summary>
    CollectionSaveData? FindUpdatedSave(CollectionData? collection, CollectionSaveData? previousSave)
    {
        var updatedSave = collection is null ? null : GetCollectionSaveByCollectionId(collection.collectionId);
        return updatedSave ?? previousSave;
    }

    /// <summary>
    /// Adds data from the game's settings to a collection that the server has sent: its statue, and the kinds of items for its slots. If the server has sent no
    /// slots, they are also taken from the settings.
    /// </summary>
    public static void LinkToSettings(CollectionSaveData collectionSaveData)
    {
        if (collectionSaveData.collectionId.Length == 0)
            return;

        var statue = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionSaveData.collectionId);
        collectionSaveData.statues = statue;

        // a missing statue is only reported, because the player can complete the collection without it
        var hasStatueWithRewards = statue?.Data.rewardStatue is { Length: > 0 };
        if (!hasStatueWithRewards)
            VtrLogger.LogException("There is a null statue related to collection " + collectionSaveData.collectionId);

        var settings = GameData.CollectionSettings.GetCollectionDataById(collectionSaveData.collectionId);
        if (collectionSaveData.slotsData.Length == 0)
            collectionSaveData.slotsData = settings?.slotsData ?? [];
        foreach (var slot in collectionSaveData.slotsData)
            slot.itemConfig ??= GameData.Items.GetItemById(slot.itemConfigId);
    }

    /// <summary>Replaces the stored progress of a collection, or adds the collection if it isn't stored yet.</summary>
    /// <returns>The collection in the list, which may be another object than the parameter.</returns>
    public CollectionSaveData UpdateCollectSave(CollectionSaveData collectionSaveData)
    {
        var storedSave = GetCollectionSaveByCollectionId(collectionSaveData.collectionId);
        if (storedSave is null)
        {
            collectionsSaveData.Add(collectionSaveData);
            return collectionSaveData;
        }

        storedSave.UpdateValues(collectionSaveData);
        return storedSave;
    }

    /// <summary>Returns the player's progress in a collection, or null if the player hasn't started it.</summary>
    public CollectionSaveData? GetCollectionSaveByCollectionId(string collectionId) => collectionsSaveData.Find(save => save.collectionId == collectionId);

    /// <summary>Returns whether a collection that the player has started has an empty slot for this kind of item.</summary>
    public bool HasEmptySlotForKind(string itemConfigId) => CheckAnyCollectionSaveNeedItemByItemConfigId(itemConfigId);

    /// <summary>Returns whether a collection that the player has started needs an item of this kind.</summary>
    public bool CheckAnyCollectionSaveNeedItemByItemConfigId(string itemConfigId) =>
        collectionsSaveData.Exists(save => HasEmptySlot(save, itemConfigId));

    static bool HasEmptySlot(CollectionSaveData collection, string itemConfigId) => collection.CheckCollectionSaveNeedItemByItemConfigId(itemConfigId);

    /// <summary>
    /// Returns whether the player needs this item for a collection. False if the player's other items of the same kind are enough for all collections.
    /// </summary>
    public bool NeedsItem(RuntimeItemData item)
    {
        var neededItems = CountNeededItems(item);
        if (neededItems == 0)
            return false;

        // also count items that the player owns, but that haven't reached the inventory yet
        var otherItems = CountOtherItems(GameData.Inventory.itemsData, item);
        foreach (var source in itemsInTransit)
            otherItems += CountOtherItems(source.ItemsInTransit, item);
        return neededItems > otherItems;
    }

    /// <summary>Returns how many items of the same kind the player still needs, until all collections with this kind are completed for the last time.</summary>
    int CountNeededItems(RuntimeItemData item)
    {
        var count = 0;
        foreach (var collection in item.Definition.collectionsData)
        {
            if (!collection.IsEnable())
                continue;

            // a collection that the player hasn't started needs one item for each time that it can be completed
            var save = GetCollectionSaveByCollectionId(collection.collectionId);
            count += save?.CountNeededItems(item.itemConfigId) ?? collection.GetMaxCompletionAmount();
        }

        return count;
    }

    /// <summary>Returns whether a collection has an empty slot for this item now. False if the item is only needed to complete a collection again.</summary>
    public bool HasEmptySlotFor(RuntimeItemData item)
    {
        if (!NeedsItem(item))
            return false;

        return Array.Exists(item.Definition.collectionsData, collection =>
            collection.IsEnable() && !ItemAlreadyInCollection(collection.collectionId, item.itemConfigId));
    }

    /// <summary>Returns how many items in a list are of the same kind as the given item, without the item itself.</summary>
    static int CountOtherItems(List<RuntimeItemData> items, RuntimeItemData item)
    {
        var count = 0;
        foreach (var other in items)
            if (other.itemConfigId == item.itemConfigId && other.playerItemId != item.playerItemId)
                count++;
        return count;
    }

    public int GetTotalCompletedCollections() => collectionsSaveData.Sum(static save => save.timesCompleted);

    public int GetCollectionTimesCompleted(string collectionId) => GetCollectionSaveByCollectionId(collectionId)?.timesCompleted ?? 0;

    public bool CollectionIsCompleted(string collectionId) => GetCollectionTimesCompleted(collectionId) > 0;

    /// <summary>Returns how many different collections the player has completed.</summary>
    /// <param name="collectionType">The type of the collections to count. NONE counts all types.</param>
    public int GetAmountCompletedCollectionsByType(CollectionType collectionType)
    {
        var countsAllTypes = collectionType == CollectionType.NONE;
        return collectionsSaveData.Count(save =>
            save.timesCompleted > 0 && (countsAllTypes || save.statues?.Data.statueType == collectionType));
    }

    public int GetCollectAmountPlacedItems(string collectionId) => GetCollectionSaveByCollectionId(collectionId)?.GetAmountPlacedItems() ?? 0;

    public bool ItemAlreadyInCollection(string collectionId, string itemId) => GetCollectionSaveByCollectionId(collectionId)?.ItemHasBeenAdded(itemId) ?? false;

    public bool CanPlaceOnCollections(RuntimeItemData item) => TryGetCollectionSaveDataItemCanBePlace(item, out _);

    public bool TryGetCollectionSaveDataItemCanBePlace(RuntimeItemData item, out CollectionSaveData? collectionSaveData)
    {
        collectionSaveData = FindCollectionWithEmptySlot(item);
        return collectionSaveData is not null;
    }

    /// <summary>Returns a collection that the player has started, and that has an empty slot for the item. Returns null if there is none.</summary>
    CollectionSaveData? FindCollectionWithEmptySlot(RuntimeItemData item)
    {
        foreach (var collection in item.Definition.collectionsData)
        {
            var startedCollection = GetCollectionSaveByCollectionId(collection.collectionId);
            if (startedCollection is not null && HasEmptySlot(startedCollection, item.itemConfigId))
                return startedCollection;
        }

        return null;
    }

    /// <summary>Returns whether the player hasn't completed any collection yet.</summary>
    public bool IsTheFirstCollectionUnlocked() => GetTotalCompletedCollections() == 0;

    // --- scout

    public bool IsScoutActive() => scout.IsActive(ServerTime);

    public TimeSpan GetScoutRemainingDuration() => IsScoutActive() ? scout.endDate!.Value - ServerTime : TimeSpan.Zero;

    public string? GetScoutCollectionId() => IsScoutActive() ? scout.collectionId : null;

    // --- selection

    public void SetSelectedItemCollection(CollectionItemData cell)
    {
        selectedSlotCollection = cell;
        SetSelectedCollection(cell.collectionData, cell.collectionSaveData);
    }

    public void SetSelectedCollection(CollectionData collectionData, CollectionSaveData? collectionSaveData)
    {
        selectedCollectionData = collectionData;
        selectedCollectionSaveData = collectionSaveData;
    }

    public void ResetSelectedCollection()
    {
        selectedSlotCollection = null;
        selectedCollectionData = null;
        selectedCollectionSaveData = null;
    }

    public void SetSelectedItem(int index) => selectedItemIndex = index;

    public void ResetSelectedItem() => selectedItemIndex = -1;
}
