namespace Vantor.SettingsData;

/// <summary>Holds one kind of item.</summary>
public class SettingsItemScriptable : SettingsScriptable<ItemData>
{
    public void SetReferences(CollectionData[] collections) => Data.collectionsData = collections;

    public void SetItemType(ItemType type, FrameItemData? frameData) => (Data.itemType, Data.assemblyItemData) = (type, frameData);

    public void SetIsRelicItem(bool isRelic) => Data.isRelicItem = isRelic;
}
