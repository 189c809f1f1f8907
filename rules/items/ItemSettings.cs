namespace Vantor.SettingsData;

/// <summary>The settings of one kind of item. This object has the same id as the item.</summary>
public class SettingsItemScriptable(string id) : SettingsScriptable<ItemData>(id)
{
    public void SetReferences(CollectionData[] collections) => Data.collectionsData = collections;

    public void SetItemType(ItemType type, FrameItemData? frameData)
    {
        Data.itemType = type;
        Data.assemblyItemData = frameData;
    }

    public void SetIsRelicItem(bool isRelic) => Data.isRelicItem = isRelic;
}

public class SettingsItemModelsScriptable() : SettingsSectionScriptable<ItemModelsData>("ItemModelsConfig");

public class SettingsPriceStatesScriptable() : SettingsSectionScriptable<PriceStatesData>("PriceStatesConfig");
