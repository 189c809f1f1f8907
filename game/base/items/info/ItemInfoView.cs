namespace Vantor.UI;

/// <summary>A small panel on an item cell with information about the item, for example what a workshop would do with it.</summary>
public class ItemInfoView : Component
{
    public Text? text;

    ItemCell? itemCell;

    public bool isActive { get; private set; }

    public ItemCell? GetItemCell() => itemCell;

    public virtual void SetItemInfo(ItemCell cell) => itemCell = cell;

    public virtual void SetActiveItemInfoView(bool enable)
    {
        isActive = enable;
        Object.SetActive(enable);
        if (enable && itemCell?.runtimeItemData is { } item)
            ShowItemInfo(item);
    }

    public void ShowForCell(ItemCell cell)
    {
        SetItemInfo(cell);
        SetActiveItemInfoView(true);
    }

    /// <summary>Fills the panel for an item.</summary>
    protected virtual void ShowItemInfo(RuntimeItemData item) { }

    public virtual void SetText(string content) => text?.Content = content;
}
