namespace Vantor;

/// <summary>The item that a cell of the album shows.</summary>
/// <param name="collectionSaveData">Null if the player has never found the item.</param>
public class CatalogItemData(SettingsItemScriptable itemConfig, CatalogSaveData? collectionSaveData, Action<CatalogItemData> callbackOpenItemView)
{
    public readonly SettingsItemScriptable itemConfig = itemConfig;
    public readonly CatalogSaveData? collectionSaveData = collectionSaveData;
    public readonly Action<CatalogItemData> callbackOpenItemView = callbackOpenItemView;

    /// <summary>True if the player has ever found the item.</summary>
    public bool IsDiscovered => collectionSaveData is not null;

    /// <summary>True once the player has tapped the cell, which removes its badge.</summary>
    public bool checkedNotify;
}
