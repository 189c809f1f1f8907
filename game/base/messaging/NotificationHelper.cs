namespace Vantor;

/// <summary>What an item means to other parts of the game.</summary>
public static partial class NotificationHelper
{
    /// <summary>Whether the catalog knows its kind.</summary>
    public static bool HasDicoveredItem(RuntimeItemData item) =>
        Containers.Get<RuntimeCatalogScriptable>().Data.GetCatalogSaveDataByItemConfigId(item.itemConfigId) is not null;

    public static bool HasDicoveredItem(string itemConfigId) => Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(itemConfigId);

    /// <summary>Whether something wasn't shown yet. What was is kept in a list of its own under each key.</summary>
    public static bool CheckNotificationIsNew(string id, string preferenceKey, bool addIfNew)
    {
        var seen = PlayerPrefs.GetObject<List<string>>(preferenceKey, []);
        if (seen.Contains(id))
            return false;
        if (addIfNew)
            PlayerPrefs.SetObject<List<string>>(preferenceKey, [.. seen, id]);
        return true;
    }

    /// <summary>One item of each kind that a collection waits for now.</summary>
    public static List<RuntimeItemData> GetItemsPlaceableOnCollections()
    {
        var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
        return Containers.Get<RuntimePlayerInventoryScriptable>().Data.GetNonRepeatingItems(ItemState.NORMAL)
            .FindAll(item => item.Kind.GetCollection()?.IsEnable() == true && collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId));
    }

    /// <summary>Whether its big-five collection still waits for it: such an item goes nowhere else.</summary>
    public static bool CanPlaceThisItemOnlyOnCollections(RuntimeItemData item)
    {
        if (item.Kind.GetCollection() is not { collectionType: CollectionType.BIG_5 } collection)
            return false;
        var saves = Containers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData;
        if (saves.Find(save => save.collectionId == collection.collectionId) is not { } save)
            return true;
        // one completion is all that a big-five collection has
        return save.timesCompleted == 0
            && Array.Find(collection.slotsData, slot => slot.itemConfigId == item.itemConfigId) is { } slot && !save.placedItemsSlot.Contains(slot.slotNumber);
    }

    public static bool ItemIsValidForLeague(RuntimeItemData item) => League.ItemIsValidForLeague(item);

    /// <summary>What it scores in the league, with the week's bonus.</summary>
    public static int GetItemLeagueNetworth(RuntimeItemData item) => League.CalculateItemNetworth(item);

    static RuntimeLeagueData League => Containers.Get<RuntimeLeagueScriptable>().Data;
}
