namespace Vantor.RuntimeData;

/// <summary>One player's collections, and where in them he is.</summary>
public class RuntimeCollectionScriptableData
{
    const string LastBigFiveKey = "lastBigFiveCollectionAddedItem";

    /// <summary>The popup about new collections is up.</summary>
    public static bool globalCollectionPageIsOpen;

    /// <summary>Empty for a city that is visited.</summary>
    public string playerBuildingId = "";
    public List<CollectionSaveData> collectionsSaveData = [];

    /// <summary>NONE until one is chosen.</summary>
    public CollectionType selectedTab = CollectionType.NONE;
    public string selectedSubTab = "";
    public RuntimeScoutDataOld scout = new();

    public CollectionItemData? selectedSlotCollection { get; private set; }
    public CollectionData? selectedCollectionData { get; private set; }
    public CollectionSaveData? selectedCollectionSaveData { get; private set; }

    /// <summary>The number of the slot that is looked at; -1 for none.</summary>
    public int selectedItemIndex { get; private set; } = -1;

    /// <summary>The auction in which the scout found what is missing.</summary>
    public string? ScoutChosenGameplayId { get; set; }

    /// <summary>The great collection to which the player added something last, on this device.</summary>
    public static string lastBigFiveCollectionAddedItem
    {
        get => PlayerPrefs.GetString(LastBigFiveKey);
        set => PlayerPrefs.SetString(LastBigFiveKey, value);
    }

    static readonly IFindsUnderway[] loads = Kinds.Make<IFindsUnderway>();

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    // --- server

    public Task<WebResult<ResponsePostAddItem>> AddItemCollection(string collectionId, int addItemSlotNumber, bool isBigFive) =>
        CollectionRequests.RequestPostAddItem(playerBuildingId, collectionId, addItemSlotNumber, isBigFive);

    public Task<WebResult<ResponsePostCollectReward>> CollectRewardCollection(string collectionId) => CollectionRequests.RequestPostCollectReward(playerBuildingId, collectionId);

    public async Task<WebResult<ResponsePostBuyScout>> BuyScout(string collectionId)
    {
        var answer = await CollectionRequests.RequestPostBuyScout(playerBuildingId, collectionId);
        if (answer.isSuccess)
            scout = answer.Result?.scout ?? scout;
        return answer;
    }

    // --- records

    /// <summary>Takes what the server sent, linked to its settings. Where the player is among his collections he stays, whatever has asked for them.</summary>
    public void FillBuildingRuntimeData(string playerBuildingId, IEnumerable<CollectionSaveData>? collectionsSaveData, RuntimeScoutDataOld? scout)
    {
        this.playerBuildingId = playerBuildingId;
        this.collectionsSaveData = [.. collectionsSaveData ?? []];
        this.scout = scout ?? new();
        this.collectionsSaveData.ForEach(Link);
        selectedCollectionSaveData = Renew(selectedCollectionData, selectedCollectionSaveData);
        selectedSlotCollection?.collectionSaveData = Renew(selectedSlotCollection.collectionData, selectedSlotCollection.collectionSaveData);
    }

    CollectionSaveData? Renew(CollectionData? collection, CollectionSaveData? before) => collection is null ? before : GetCollectionSaveByCollectionId(collection.collectionId) ?? before;

    /// <summary>Links a record to its statue and its items. What another player's record leaves out comes from the settings.</summary>
    public static void Link(CollectionSaveData collectionSaveData)
    {
        if (collectionSaveData.collectionId.Length == 0)
            return;
        var settings = Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionSaveData.collectionId);
        if (collectionSaveData.slotsData.Length == 0)
            collectionSaveData.slotsData = settings?.slotsData ?? [];
        collectionSaveData.statues = Containers.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionSaveData.collectionId);
        if (collectionSaveData.StatueRewards is null)
            VtrLogger.LogException("There is a null statue related to collection " + collectionSaveData.collectionId);
        foreach (var slot in collectionSaveData.slotsData)
            slot.itemConfig ??= Containers.Get<DatabaseItemsScriptable>().GetItemById(slot.itemConfigId);
    }

    /// <summary>Takes over how far a collection is; a new one joins the others.</summary>
    /// <returns>The record that counts from now on.</returns>
    public CollectionSaveData UpdateCollectSave(CollectionSaveData collectionSaveData)
    {
        if (GetCollectionSaveByCollectionId(collectionSaveData.collectionId) is { } known)
        {
            known.UpdateValues(collectionSaveData);
            return known;
        }
        collectionsSaveData.Add(collectionSaveData);
        return collectionSaveData;
    }

    public CollectionSaveData? GetCollectionSaveByCollectionId(string collectionId) => collectionsSaveData.Find(save => save.collectionId == collectionId);

    public bool CheckAnyCollectionSaveNeedItemByItemConfigId(string itemConfigId) => collectionsSaveData.Exists(save => save.CheckCollectionSaveNeedItemByItemConfigId(itemConfigId));

    /// <summary>Whether the rounds still open in a find's collections take more of its kind than the player has without it.</summary>
    public bool Needs(RuntimeItemData item)
    {
        var missing = 0;
        foreach (var collection in item.Kind.collectionsData)
            if (collection.IsEnable())
                missing += GetCollectionSaveByCollectionId(collection.collectionId)?.CountOpenPlaces(item.itemConfigId) ?? collection.GetMaxCompletionAmount();
        if (missing == 0)
            return false;
        missing -= CountOthers(Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData, item);
        foreach (var load in loads)
            missing -= CountOthers(load.Finds, item);
        return missing > 0;
    }

    /// <summary>Whether its place in a collection is empty: one that can be filled once more doesn't wait yet for what stands in it.</summary>
    public bool WaitsFor(RuntimeItemData item) => Needs(item)
        && Array.Exists(item.Kind.collectionsData, collection => collection.IsEnable() && !ItemAlreadyInCollection(collection.collectionId, item.itemConfigId));

    static int CountOthers(List<RuntimeItemData> items, RuntimeItemData item)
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

    /// <param name="collectionType">NONE counts every kind.</param>
    public int GetAmountCompletedCollectionsByType(CollectionType collectionType) => collectionsSaveData.Count(save =>
        save.timesCompleted > 0 && (collectionType == CollectionType.NONE || save.statues?.Data.statueType == collectionType));

    public int GetCollectAmountPlacedItems(string collectionId) => GetCollectionSaveByCollectionId(collectionId)?.GetAmountPlacedItems() ?? 0;

    public bool ItemAlreadyInCollection(string collectionId, string itemId) => GetCollectionSaveByCollectionId(collectionId)?.ItemHasBeenAdded(itemId) ?? false;

    public bool CanPlaceOnCollections(RuntimeItemData item) => TryGetCollectionSaveDataItemCanBePlace(item, out _);

    public bool TryGetCollectionSaveDataItemCanBePlace(RuntimeItemData item, out CollectionSaveData? collectionSaveData)
    {
        collectionSaveData = item.Kind.collectionsData.Select(collection => GetCollectionSaveByCollectionId(collection.collectionId))
            .FirstOrDefault(save => save?.CheckCollectionSaveNeedItemByItemConfigId(item.itemConfigId) == true);
        return collectionSaveData is not null;
    }

    /// <summary>The player is about to complete his first collection of all.</summary>
    public bool IsTheFirstCollectionUnlocked() => GetTotalCompletedCollections() == 0;

    // --- scout

    public bool IsScoutActive() => scout.IsActive(Now);

    public TimeSpan GetScoutRemainingDuration() => IsScoutActive() ? scout.endDate!.Value - Now : TimeSpan.Zero;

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
