namespace UI.Items;

/// <summary>Opens the details of the item in a cell. A button can call this.</summary>
public class DispatchItemInfoRequest : Component
{
    public ItemCell? itemCell;

    public void TriggerItemInfo()
    {
        if (itemCell?.runtimeItemData is { } item)
            Send(new TriggerItemInfoRequest(item));
    }
}
