namespace Vantor.Server;

/// <summary>Fills in the data of new items.</summary>
public static class ItemFactory
{
    /// <summary>Gives a new item its id, its date, and its price, which depends on its type and state.</summary>
    public static RuntimeItemData Initialize(RuntimeItemData item, Settings settings, DateTime now)
    {
        (item.playerItemId, item.acquisitionDate) = (NewPlayerFactory.NewId(), now);
        settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        return item.itemConfig is null ? throw new InvalidOperationException($"There is no kind of item \"{item.itemConfigId}\"") : item;
    }
}
