namespace UI.Items;

/// <summary>Opens the details of a cell's item. A layout can bind this to a button.</summary>
public class DispatchItemInfoRequest : Component
{
    public ItemCell? itemCell;

    public void TriggerItemInfo()
    {
        if (itemCell?.runtimeItemData is { } item)
            Send(new TriggerItemInfoRequest(item));
    }
}
