using Engine;

namespace Vantor.UI;

/// <summary>A small panel on a cell that tells what a workshop would do with the item.</summary>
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
    }

    public virtual void SetText(string content) => text?.Content = content;
}
