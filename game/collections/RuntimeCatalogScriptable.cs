namespace Vantor.RuntimeData;

/// <summary>All that the player has discovered.</summary>
public class RuntimeCatalogScriptableData
{
    public Dictionary<string, CatalogSaveData> catalogSaveDataDictionary = [];

    public CatalogSaveData? GetCatalogSaveDataByItemConfigId(string itemConfigId) => catalogSaveDataDictionary.GetValueOrDefault(itemConfigId);
}

public class RuntimeCatalogScriptable : RuntimeScriptable<RuntimeCatalogScriptableData>;
