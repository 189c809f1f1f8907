namespace Vantor.UI;

/// <summary>The list of draggable item cells in an inventory drawer.</summary>
public class UIItemList : Component
{
    public PooledTemplate<ItemCell> itemPrefab = null!;

    /// <summary>The template of the panel that is shown while a cell is pressed or dragged.</summary>
    public PooledTemplate<ItemInfoView>? infoItemPrefab;

    /// <summary>The text that is shown if the list has no cells, or if the player has put all of them into slots.</summary>
    public SceneObject? emptySlotText;
    public DraggableItemScrollView optionalItemScrollView = null!;

    List<ItemCell> itemCells = [];
    public IReadOnlyList<ItemCell> Cells => itemCells;
    SceneObject? draggingParent;

    /// <summary>
    /// Fills the list with the usable items, followed by the others. Reuses existing cells, so that a cell in a slot or under the player's finger stays there.
    /// </summary>
    /// <param name="disableItems">The items that can't be used here. Null to leave them out.</param>
    /// <param name="sortFilterData">The filters that say why an item can't be used.</param>
    public void SetDraggableItems(Action<ItemCell> changeItemPositionCallback, List<RuntimeItemData> items, SceneObject draggingParent,
        List<RuntimeItemData>? disableItems = null, Action? itemStartDrag = null, RuntimeSortFilterData? sortFilterData = null)
    {
        var oldCells = new Dictionary<string, ItemCell>();
        foreach (var cell in itemCells.Where(static cell => !cell.IsDestroyed).OrderByDescending(static cell => cell.draggableItem is { IsOutsideList: true }))
            if (!oldCells.TryAdd(cell.runtimeItemData!.playerItemId, cell) && cell.draggableItem is not { IsOutsideList: true })
                cell.Object.Destroy();
        itemCells = new(items.Count + (disableItems?.Count ?? 0));
        optionalItemScrollView.ClearListItem();
        this.draggingParent = draggingParent;
        using (World.DelayComponentCreation())
        {
            foreach (var item in items)
                Take(item).EnableItem();
            foreach (var item in disableItems ?? [])
                Take(item).DisableItem(sortFilterData);
        }

        foreach (var cell in oldCells.Values)
            if (cell.draggableItem is not { IsOutsideList: true })
                cell.Object.Destroy();
        CheckIsEmpty();

        // returns a cell for the item and puts it at the end of the list; reuses the item's existing cell if there is one
        ItemCell Take(RuntimeItemData item)
        {
            if (!oldCells.Remove(item.playerItemId, out var cell))
                return InitializeItem(changeItemPositionCallback, item, itemStartDrag);

            cell.OrderIndex = itemCells.Count;
            itemCells.Add(cell);
            cell.SetItem(item).Forget();
            if (cell.draggableItem is not { IsOutsideList: true } || optionalItemScrollView.IsCellInList(cell))
                optionalItemScrollView.AddItem(cell);
            return cell;
        }
    }

    /// <summary>Adds a new cell for this item to the end of the list.</summary>
    public ItemCell InitializeItem(Action<ItemCell> changeItemPositionCallback, RuntimeItemData item, Action? itemStartDrag = null)
    {
        var cell = ItemCell.Create(itemPrefab, optionalItemScrollView.scrollRect.Content.Object);
        cell.SetItem(item).Forget();
        cell.draggableItem!.InitializeDraggableItem(changeItemPositionCallback, draggingParent!, optionalItemScrollView, infoItemPrefab);
        if (itemStartDrag is not null)
            cell.draggableItem.startDragEvent.Add(itemStartDrag);
        cell.OrderIndex = itemCells.Count;
        itemCells.Add(cell);
        optionalItemScrollView.AddItem(cell);
        emptySlotText?.SetActive(false);
        return cell;
    }

    public void CheckIsEmpty() => emptySlotText?.SetActive(itemCells.TrueForAll(static cell => cell.draggableItem?.currentSlot is not null));

    public void AddItemList(ItemCell cell) => itemCells.Add(cell);

    /// <summary>Removes the cell of an item from the list.</summary>
    public void RemoveItemList(RuntimeItemData item, bool destroy)
    {
        if (GetItemCellByItem(item) is not { } cell)
            return;
        RemoveItemList(cell);
        RemoveItemListHolder(cell, destroy);
    }

    /// <summary>Removes a cell from the list without moving or destroying its object.</summary>
    public void RemoveItemList(ItemCell cell)
    {
        itemCells.Remove(cell);
        CheckIsEmpty();
    }

    public void RemoveItemListHolder(RuntimeItemData item, bool destroy) => RemoveItemListHolder(GetItemCellByItem(item), destroy);

    public void RemoveItemListHolder(ItemCell? cell, bool destroy)
    {
        if (cell is null)
            return;

        optionalItemScrollView.RemoveItem(cell);
        if (destroy)
            cell.Object.Destroy();
    }

    /// <summary>Returns the cell whose item has the same id as the given item, or null.</summary>
    public ItemCell? GetItemCellByItem(RuntimeItemData item) => itemCells.Find(cell => cell.runtimeItemData!.playerItemId == item.playerItemId);

    public void ClearList()
    {
        draggingParent = null;
        optionalItemScrollView.ClearListItem();
        foreach (var cell in itemCells)
            if (cell.draggableItem is not { IsOutsideList: true })
                cell.Object.Destroy();
        itemCells.RemoveAll(static cell => cell.IsDestroyed);
        CheckIsEmpty();
    }

    public IReadOnlyList<ItemCell> GetItemCells() => itemCells;

    /// <summary>Sets the template of the panel that is shown while a cell is pressed or dragged. Existing cells use it too.</summary>
    public void SetInfoItemPrefab(PooledTemplate<ItemInfoView>? template)
    {
        infoItemPrefab = template;
        foreach (var cell in itemCells)
            cell.draggableItem?.itemInfoPrefab = template;
    }
}
