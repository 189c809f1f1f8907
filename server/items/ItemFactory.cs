namespace Vantor.Server;

/// <summary>Completes the data of new items.</summary>
public static class ItemFactory
{
    /// <summary>Sets the id, the date and the price of a new item. The price depends on the item's type and state.</summary>
    public static RuntimeItemData InitializeItem(RuntimeItemData item, Settings settings, DateTime now)
    {
        (item.playerItemId, item.acquisitionDate) = (NewPlayerFactory.CreateId(), now);
        settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        return item.itemConfig is null ? throw new InvalidOperationException($"There is no kind of item \"{item.itemConfigId}\"") : item;
    }
}
