namespace Vantor.RuntimeData;

/// <summary>An item kind that the player has discovered.</summary>
public class CatalogSaveData
{
    public string itemConfigId = "";
    public DateTime addedDate;

    /// <summary>How many of its stories are unlocked.</summary>
    public int numLore;
    [JsonIgnore] public SettingsItemScriptable? itemConfig;
}

/// <summary>All that the player has discovered.</summary>
public class RuntimeCatalogScriptableData
{
    public Dictionary<string, CatalogSaveData> catalogSaveDataDictionary = [];

    public CatalogSaveData? GetCatalogSaveDataByItemConfigId(string itemConfigId) => catalogSaveDataDictionary.GetValueOrDefault(itemConfigId);
}

public class RuntimeCatalogScriptable : RuntimeScriptable<RuntimeCatalogScriptableData>;
