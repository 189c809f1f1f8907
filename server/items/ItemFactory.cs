namespace Vantor.Server;

/// <summary>Gives new items their id, date and price.</summary>
public static class ItemFactory
{
    /// <summary>Sets the id, the date and the price of a new item. The price depends on the item's type and state.</summary>
    public static RuntimeItemData InitializeNewItem(RuntimeItemData newItem, Settings settings, DateTime now)
    {
        newItem.playerItemId = NewPlayerFactory.CreateRandomObjectId();
        newItem.acquisitionDate = now;

        // calculates the price, and links the item to the settings of its type
        settings.Get<DatabaseItemsScriptable>().UpdateValue(newItem);
        if (newItem.itemConfig is null)
            throw new InvalidOperationException($"There is no kind of item \"{newItem.itemConfigId}\"");
        return newItem;
    }
}
