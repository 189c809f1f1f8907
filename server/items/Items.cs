namespace Vantor.Server;

/// <summary>Makes items that belong to a player.</summary>
public static class Items
{
    /// <summary>Gives an item its id, and its worth by kind and state.</summary>
    public static RuntimeItemData Complete(RuntimeItemData item, Settings settings, DateTime now)
    {
        var kind = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId)?.Data
            ?? throw new InvalidOperationException($"There is no kind of item \"{item.itemConfigId}\"");
        (item.playerItemId, item.acquisitionDate, item.appraisalStatus) = (NewPlayers.NewId(), now, ItemValue.GetAppraisalStatusItem(kind));
        item.price = ItemValue.CalcPriceItem(kind, item.state, item.appraisalStatus, settings.Economy);
        item.networth = ItemValue.CalcNetworthItem(kind, item.state, item.appraisalStatus, settings.Economy);
        return item;
    }
}
