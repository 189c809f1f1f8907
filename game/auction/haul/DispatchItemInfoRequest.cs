namespace UI.Items;

/// <summary>Lets a layout bind the details of a cell's item to a button.</summary>
public class DispatchItemInfoRequest : Component
{
    public ItemCell? itemCell;

    public void TriggerItemInfo()
    {
        if (itemCell?.runtimeItemData is { } item)
            Send(new TriggerItemInfoRequest(item));
    }
}
