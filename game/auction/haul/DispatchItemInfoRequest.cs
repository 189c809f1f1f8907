namespace UI.Items;

/// <summary>Shows the details of the item in a cell when a button calls TriggerItemInfo.</summary>
public class DispatchItemInfoRequest : Component
{
    public ItemCell? itemCell;

    public void TriggerItemInfo()
    {
        var item = itemCell?.runtimeItemData;
        if (item is not null)
            Send(new TriggerItemInfoRequest(item));
    }
}
