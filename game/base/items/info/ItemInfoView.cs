namespace Vantor.UI;

/// <summary>A small panel on an item cell with information about the item, for example what a workshop would do with it.</summary>
public class ItemInfoView : Component
{
    public Text? text;

    ItemCell? itemCell;

    public bool isActive { get; private set; }

    public ItemCell? GetItemCell() => itemCell;

    /// <summary>Sets the cell on which the panel lies. The panel shows its item the next time that it is switched on.</summary>
    public virtual void SetItemInfo(ItemCell cell) => itemCell = cell;

    /// <summary>Shows or hides the panel.</summary>
    public virtual void SetActiveItemInfoView(bool enable)
    {
        isActive = enable;
        Object.SetActive(enable);
        if (enable && itemCell?.runtimeItemData is { } item)
            ShowItemInfo(item);
    }

    /// <summary>Shows the panel with information about the cell's item.</summary>
    public void ShowForCell(ItemCell cell)
    {
        SetItemInfo(cell);
        SetActiveItemInfoView(true);
    }

    /// <summary>Called each time when the panel is switched on. An override fills the panel with information about the item.</summary>
    protected virtual void ShowItemInfo(RuntimeItemData item) { }

    public virtual void SetText(string content) => text?.Content = content;
}
