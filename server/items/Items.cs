namespace Vantor.Server;

/// <summary>Makes items that belong to a player.</summary>
public static class Items
{
    /// <summary>Gives an item its id, and its worth by kind and state.</summary>
    public static RuntimeItemData Complete(RuntimeItemData item, Settings settings, DateTime now)
    {
        (item.playerItemId, item.acquisitionDate) = (NewPlayers.NewId(), now);
        settings.Get<DatabaseItemsScriptable>().ValueAnew(item);
        return item.itemConfig is null ? throw new InvalidOperationException($"There is no kind of item \"{item.itemConfigId}\"") : item;
    }
}
