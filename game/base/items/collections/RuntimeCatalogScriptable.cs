namespace Vantor.RuntimeData;

/// <summary>The player's discovered items and collected catalog rewards.</summary>
public class RuntimeCatalogScriptableData
{
    /// <summary>The catalog entries of the discovered items. Null until they are loaded.</summary>
    public CatalogSaveData[]? catalogSaveData;
    public Dictionary<string, CatalogSaveData> catalogSaveDataDictionary = [];
    public List<string> collectedMilestones = [];

    /// <summary>The category that is open on the catalog page, or null.</summary>
    public string? selectedCategory { get; private set; }

    /// <summary>
    /// The name of the page that opens when the catalog page closes. This is the page from which the player came, or the city's page if that page hid the city.
    /// </summary>
    public string sourcePage { get; private set; } = "";

    /// <summary>Replaces the player's catalog with the one that the server has sent.</summary>
    /// <param name="collectedRewards">The ids of the milestones whose rewards the player has collected.</param>
    public void FillRuntimeData(CatalogSaveData[]? catalogSaveData, List<string>? collectedRewards, DatabaseItemsScriptable databaseItems)
    {
        Reset();
        SetCollectedMilestones(collectedRewards ?? []);
        if (catalogSaveData is null)
        {
            Log.Warning("Player catalog data is null");
            return;
        }

        // the server only sends the ids of the items, so link each entry with the item's settings
        GetSaveDataItemSettingsReference(catalogSaveData, databaseItems);

        this.catalogSaveData = catalogSaveData;
        foreach (var entry in catalogSaveData)
            catalogSaveDataDictionary[entry.itemConfigId] = entry;
    }

    /// <summary>Links each catalog entry with the settings for its kind of item.</summary>
    public static void GetSaveDataItemSettingsReference(CatalogSaveData[]? catalogSaveData, DatabaseItemsScriptable databaseItems)
    {
        foreach (var entry in catalogSaveData ?? [])
            if (entry.itemConfigId.Length > 0)
                entry.itemConfig = databaseItems.GetItemById(entry.itemConfigId);
    }

    public CatalogSaveData? GetCatalogSaveDataByItemConfigId(string itemConfigId) => catalogSaveDataDictionary.GetValueOrDefault(itemConfigId);

    public bool HasDiscoveredItem(string itemConfigId) => catalogSaveDataDictionary.ContainsKey(itemConfigId);

    /// <summary>Returns whether the player hasn't discovered this kind of item. False if the catalog isn't loaded.</summary>
    public bool IsUndiscovered(string itemConfigId) => catalogSaveData is not null && !HasDiscoveredItem(itemConfigId);

    /// <summary>Returns how many kinds of items of one category the player has discovered.</summary>
    public int GetAmountCategoryItem(string category) => GetDiscoveredKinds().Count(kind => kind.category == category);

    /// <summary>Returns how many kinds of items the player has discovered.</summary>
    public int GetTotalAmount() => GetDiscoveredKinds().Count();

    /// <summary>Returns the discovered kinds of items, without those that the catalog doesn't show.</summary>
    IEnumerable<ItemData> GetDiscoveredKinds()
    {
        foreach (var entry in catalogSaveData ?? [])
        {
            var kind = entry.itemConfig?.Data;
            if (kind is not null && !kind.excludeFromCatalog)
                yield return kind;
        }
    }

    public bool HasCollected(string milestoneId) => collectedMilestones.Contains(milestoneId);

    public void SetSelectedCategory(string category) => selectedCategory = category;

    public void ResetSelectedCategory() => selectedCategory = null;

    public void SetSourcePage(string sourcePage) => this.sourcePage = sourcePage;

    public void SetCollectedMilestones(List<string> collectedRewards) => collectedMilestones = collectedRewards;

    /// <summary>Forgets the discovered items, but not the collected milestones.</summary>
    public void Reset()
    {
        catalogSaveData = null;
        catalogSaveDataDictionary = [];
    }
}

/// <summary>Holds the player's catalog, and loads it from the server.</summary>
public class RuntimeCatalogScriptable : RuntimeScriptable<RuntimeCatalogScriptableData>, ILoad
{
    public async Task Load()
    {
        var result = await CatalogRequests.GetCatalog();
        if (!result.TryGetResponse(out var response))
            return;

        Data.FillRuntimeData(response.catalogSaveData, response.collectedMilestones, GameData.Items);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCatalogInfo);
    }

    /// <summary>Collects the reward box of a catalog milestone. The caller must apply the server's response.</summary>
    public static async Task<WebResult<ResponsePostCollectMilestone>> PostCollectMilestone(string milestoneId)
    {
        var result = await CatalogRequests.PostCollectMilestone(milestoneId);
        if (!result.isSuccess)
            Log.Warning($"The box of {milestoneId} can't be collected: {result.response.responseText}");
        return result;
    }
}
