namespace Vantor;

/// <summary>What a cell of the album shows.</summary>
/// <param name="collectionSaveData">None for a kind that wasn't found yet.</param>
public class CatalogItemData(SettingsItemScriptable itemConfig, CatalogSaveData? collectionSaveData, Action<CatalogItemData> callbackOpenItemView)
{
    public readonly SettingsItemScriptable itemConfig = itemConfig;
    public readonly CatalogSaveData? collectionSaveData = collectionSaveData;
    public readonly Action<CatalogItemData> callbackOpenItemView = callbackOpenItemView;

    /// <summary>The player has tapped it: it gleams no more.</summary>
    public bool checkedNotify;
}
