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

    public async Task<WebResult<ResponsePostBuyScout>> BuyScout(string collectionId)
    {
        var answer = await CollectionRequests.RequestPostBuyScout(playerBuildingId, collectionId);
        if (answer.isSuccess)
            scout = answer.Result?.scout ?? scout;
        return answer;
    }

    // --- collection data

    /// <summary>Replaces the collections with those of the server's response. The current selection is kept.</summary>
    public void FillBuildingRuntimeData(string playerBuildingId, IEnumerable<CollectionSaveData>? collectionsSaveData, RuntimeScoutDataOld? scout)
    {
        this.playerBuildingId = playerBuildingId;
        this.collectionsSaveData = [.. collectionsSaveData ?? []];
        this.scout = scout ?? new();
        this.collectionsSaveData.ForEach(AddSettingsTo);
        selectedCollectionSaveData = FindUpdatedSave(selectedCollectionData, selectedCollectionSaveData);
        selectedSlotCollection?.collectionSaveData = FindUpdatedSave(selectedSlotCollection.collectionData, selectedSlotCollection.collectionSaveData);
    }

    CollectionSaveData? FindUpdatedSave(CollectionData? collection, CollectionSaveData? previousSave) =>
        collection is null ? previousSave : GetCollectionSaveByCollectionId(collection.collectionId) ?? previousSave;

    /// <summary>Adds data from the game's settings to a collection that the server has sent: its statue and the items of its slots.
    /// If the server has sent no slots, they are also taken from the settings.</summary>
    public static void AddSettingsTo(CollectionSaveData collectionSaveData)
    {
        if (collectionSaveData.collectionId.Length == 0)
            return;

        var settings = GameData.CollectionSettings.GetCollectionDataById(collectionSaveData.collectionId);
        if (collectionSaveData.slotsData.Length == 0)
            collectionSaveData.slotsData = settings?.slotsData ?? [];
        collectionSaveData.statues = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionSaveData.collectionId);
        if (collectionSaveData.StatueRewards is null)
            VtrLogger.LogException("There is a null statue related to collection " + collectionSaveData.collectionId);
        foreach (var slot in collectionSaveData.slotsData)
            slot.itemConfig ??= GameData.Items.GetItemById(slot.itemConfigId);
    }

    /// <summary>Replaces the stored progress of a collection, or adds the collection if it isn't stored yet.</summary>
    /// <returns>The collection in the list, which may be another object than the parameter.</returns>
    public CollectionSaveData UpdateCollectSave(CollectionSaveData collectionSaveData)
    {
        if (GetCollectionSaveByCollectionId(collectionSaveData.collectionId) is { } existing)
        {
            existing.UpdateValues(collectionSaveData);
            return existing;
        }

        collectionsSaveData.Add(collectionSaveData);
        return collectionSaveData;
    }

    public CollectionSaveData? GetCollectionSaveByCollectionId(string collectionId) => collectionsSaveData.Find(save => save.collectionId == collectionId);

    public bool CheckAnyCollectionSaveNeedItemByItemConfigId(string itemConfigId) =>
        collectionsSaveData.Exists(save => save.CheckCollectionSaveNeedItemByItemConfigId(itemConfigId));

    /// <summary>
    /// Returns whether the player needs this item for a collection. False if the player's other items of the same kind are enough for all collections.
    /// </summary>
    public bool NeedsItem(RuntimeItemData item)
    {
        var missing = 0;
        foreach (var collection in item.Definition.collectionsData)
            if (collection.IsEnable())
                missing += GetCollectionSaveByCollectionId(collection.collectionId)?.CountNeededItems(item.itemConfigId) ?? collection.GetMaxCompletionAmount();
        if (missing == 0)
            return false;

        missing -= CountOtherItems(GameData.Inventory.itemsData, item);
        foreach (var source in itemsInTransit)
            missing -= CountOtherItems(source.ItemsInTransit, item);
        return missing > 0;
    }

    /// <summary>Returns whether a collection has an empty slot for this item now. False if the item is only needed to complete a collection again.</summary>
    public bool HasEmptySlotFor(RuntimeItemData item) => NeedsItem(item)
        && Array.Exists(item.Definition.collectionsData,
            collection => collection.IsEnable() && !ItemAlreadyInCollection(collection.collectionId, item.itemConfigId));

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

    /// <param name="collectionType">The type of the collections to count. NONE counts all types.</param>
    public int GetAmountCompletedCollectionsByType(CollectionType collectionType) => collectionsSaveData.Count(save =>
        save.timesCompleted > 0 && (collectionType == CollectionType.NONE || save.statues?.Data.statueType == collectionType));

    public int GetCollectAmountPlacedItems(string collectionId) => GetCollectionSaveByCollectionId(collectionId)?.GetAmountPlacedItems() ?? 0;

    public bool ItemAlreadyInCollection(string collectionId, string itemId) => GetCollectionSaveByCollectionId(collectionId)?.ItemHasBeenAdded(itemId) ?? false;

    public bool CanPlaceOnCollections(RuntimeItemData item) => TryGetCollectionSaveDataItemCanBePlace(item, out _);

    public bool TryGetCollectionSaveDataItemCanBePlace(RuntimeItemData item, out CollectionSaveData? collectionSaveData)
    {
        collectionSaveData = item.Definition.collectionsData.Select(collection => GetCollectionSaveByCollectionId(collection.collectionId))
            .FirstOrDefault(save => save?.CheckCollectionSaveNeedItemByItemConfigId(item.itemConfigId) == true);
        return collectionSaveData is not null;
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

    public void SetSelectedCollection(CollectionData collectionData, CollectionSaveData? collectionSaveData) =>
        (selectedCollectionData, selectedCollectionSaveData) = (collectionData, collectionSaveData);

    public void ResetSelectedCollection() => (selectedSlotCollection, selectedCollectionData, selectedCollectionSaveData) = (null, null, null);

    public void SetSelectedItem(int index) => selectedItemIndex = index;

    public void ResetSelectedItem() => selectedItemIndex = -1;
}
