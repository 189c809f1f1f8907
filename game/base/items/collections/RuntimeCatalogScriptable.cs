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

    public void FillRuntimeData(CatalogSaveData[]? catalogSaveData, List<string>? collectedRewards, DatabaseItemsScriptable databaseItems)
    {
        Reset();
        if (catalogSaveData is null)
            Log.Warning("Player catalog data is null");
        else
        {
            GetSaveDataItemSettingsReference(catalogSaveData, databaseItems);
            this.catalogSaveData = catalogSaveData;
            foreach (var entry in catalogSaveData)
                catalogSaveDataDictionary[entry.itemConfigId] = entry;
        }

        SetCollectedMilestones(collectedRewards ?? []);
    }

    public static void GetSaveDataItemSettingsReference(CatalogSaveData[]? catalogSaveData, DatabaseItemsScriptable databaseItems)
    {
        foreach (var entry in catalogSaveData ?? [])
            if (entry.itemConfigId.Length > 0)
                entry.itemConfig = databaseItems.GetItemById(entry.itemConfigId);
    }

    public CatalogSaveData? GetCatalogSaveDataByItemConfigId(string itemConfigId) => catalogSaveDataDictionary.GetValueOrDefault(itemConfigId);

    public bool HasDiscoveredItem(string itemConfigId) => catalogSaveDataDictionary.ContainsKey(itemConfigId);

    public int GetAmountCategoryItem(string category) => CountDiscoveredItems(kind => kind.category == category);

    public int GetTotalAmount() => CountDiscoveredItems(static _ => true);

    int CountDiscoveredItems(Func<ItemData, bool> isIncluded) =>
        catalogSaveData?.Count(entry => entry.itemConfig is { Data: { excludeFromCatalog: false } kind } && isIncluded(kind)) ?? 0;

    public bool HasCollected(string milestoneId) => collectedMilestones.Contains(milestoneId);

    public void SetSelectedCategory(string category) => selectedCategory = category;

    public void ResetSelectedCategory() => selectedCategory = null;

    public void SetSourcePage(string sourcePage) => this.sourcePage = sourcePage;

    public void SetCollectedMilestones(List<string> collectedRewards) => collectedMilestones = collectedRewards;

    public void Reset() => (catalogSaveData, catalogSaveDataDictionary) = (null, []);
}

public class RuntimeCatalogScriptable : RuntimeScriptable<RuntimeCatalogScriptableData>, ILoad
{
    public async Task Load()
    {
        var result = await CatalogRequests.GetCatalog();
        if (!result.TryGetResponse(out var answer))
            return;
        Data.FillRuntimeData(answer.catalogSaveData, answer.collectedMilestones, GameData.Items);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCatalogInfo);
    }

    /// <summary>Collects the reward box of a catalog milestone. The caller must apply the server's response.</summary>
    public static async Task<WebResult<ResponsePostCollectMilestone>> PostCollectMilestone(string milestoneId)
    {
        var answer = await CatalogRequests.PostCollectMilestone(milestoneId);
        if (!answer.isSuccess)
            Log.Warning($"The box of {milestoneId} can't be collected: {answer.response.responseText}");
        return answer;
    }
}
