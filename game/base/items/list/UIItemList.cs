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
        var oldCells = KeepOneCellPerItem();
        itemCells = new(items.Count + (disableItems?.Count ?? 0));
        optionalItemScrollView.ClearListItem();
        this.draggingParent = draggingParent;

        using (World.DelayComponentCreation())
        {
            foreach (var item in items)
                AddCell(item).EnableItem();
            foreach (var item in disableItems ?? [])
                AddCell(item).DisableItem(sortFilterData);
        }

        foreach (var unusedCell in oldCells.Values)
            if (!IsOutsideList(unusedCell))
                unusedCell.Object.Destroy();
        UpdateEmptyListText();

        ItemCell AddCell(RuntimeItemData item)
        {
            if (!oldCells.Remove(item.playerItemId, out var oldCell))
                return InitializeItem(changeItemPositionCallback, item, itemStartDrag);

            ReuseCell(oldCell, item);
            return oldCell;
        }
    }

    /// <summary>Returns true while the player drags the cell, and while it lies in a slot.</summary>
    static bool IsOutsideList(ItemCell cell) => cell.draggableItem is { IsOutsideList: true };

    /// <summary>If an item has several cells, destroys those in the list, except for one. Returns the remaining cells by the ids of their items.</summary>
    Dictionary<string, ItemCell> KeepOneCellPerItem()
    {
        var existingCells = itemCells.FindAll(static cell => !cell.IsDestroyed);
        var cellsOutsideList = existingCells.FindAll(IsOutsideList);
        var cellsInList = existingCells.FindAll(static cell => !IsOutsideList(cell));

        var cellsById = new Dictionary<string, ItemCell>();
        foreach (var cell in cellsOutsideList)
            cellsById.TryAdd(cell.runtimeItemData!.playerItemId, cell);
        foreach (var cell in cellsInList)
        {
            var isDuplicate = !cellsById.TryAdd(cell.runtimeItemData!.playerItemId, cell);
            if (isDuplicate)
                cell.Object.Destroy();
        }

        return cellsById;
    }

    /// <summary>Puts an existing cell at the end of the new list. A cell in a slot stays there.</summary>
    void ReuseCell(ItemCell cell, RuntimeItemData item)
    {
        cell.OrderIndex = itemCells.Count;
        itemCells.Add(cell);
        cell.SetItem(item).Forget();
        if (!IsOutsideList(cell) || optionalItemScrollView.IsCellInList(cell))
            optionalItemScrollView.AddItem(cell);
    }

    /// <summary>Adds a new cell for this item to the end of the list.</summary>
    /// <param name="changeItemPositionCallback">Called when the player has put the cell into a slot or back into the list.</param>
    /// <param name="itemStartDrag">Called when the player begins to drag the cell.</param>
    public ItemCell InitializeItem(Action<ItemCell> changeItemPositionCallback, RuntimeItemData item, Action? itemStartDrag = null)
    {
        var cell = ItemCell.Create(itemPrefab, optionalItemScrollView.scrollRect.Content.Object);
        cell.SetItem(item).Forget();

        var draggableItem = cell.draggableItem!;
        draggableItem.InitializeDraggableItem(changeItemPositionCallback, draggingParent!, optionalItemScrollView, infoItemPrefab);
        if (itemStartDrag is not null)
            draggableItem.startDragEvent.Add(itemStartDrag);

        // the cell returns to this position when it leaves a slot
        cell.OrderIndex = itemCells.Count;
        itemCells.Add(cell);
        optionalItemScrollView.AddItem(cell);
        emptySlotText?.SetActive(false);
        return cell;
    }

    /// <summary>Shows the text for an empty list if all cells lie in slots, or if there are none. Hides the text otherwise.</summary>
    public void CheckIsEmpty()
    {
        var isEmpty = itemCells.TrueForAll(static cell => cell.draggableItem?.currentSlot is not null);
        emptySlotText?.SetActive(isEmpty);
    }

    /// <summary>Shows or hides the text for an empty list.</summary>
    void UpdateEmptyListText() => CheckIsEmpty();

    public void AddItemList(ItemCell cell) => itemCells.Add(cell);

    /// <summary>Removes the cell of an item from the list.</summary>
    /// <param name="destroy">True to destroy the cell, false if it stays where it is, for example in a slot.</param>
    public void RemoveItemList(RuntimeItemData item, bool destroy)
    {
        var cell = GetItemCellByItem(item);
        if (cell is null)
            return;

        itemCells.Remove(cell);
        UpdateEmptyListText();
        RemoveFromScrollView(cell, destroy);
    }

    /// <summary>Removes a cell from the items of the list. It stays visible at its place in the scroll view.</summary>
    public void RemoveItemList(ItemCell cell)
    {
        itemCells.Remove(cell);
        UpdateEmptyListText();
    }

    public void RemoveItemListHolder(RuntimeItemData item, bool destroy) => RemoveItemListHolder(GetItemCellByItem(item), destroy);

    /// <summary>Removes a cell from the scroll view. Does nothing if there is no cell.</summary>
    public void RemoveItemListHolder(ItemCell? cell, bool destroy)
    {
        if (cell is not null)
            RemoveFromScrollView(cell, destroy);
    }

    void RemoveFromScrollView(ItemCell cell, bool destroy)
    {
        optionalItemScrollView.RemoveItem(cell);
        if (destroy)
            cell.Object.Destroy();
    }

    /// <summary>Returns the cell whose item has the same id as the given item, or null.</summary>
    public ItemCell? GetItemCellByItem(RuntimeItemData item) => itemCells.Find(cell => cell.runtimeItemData!.playerItemId == item.playerItemId);

    /// <summary>Destroys all cells, except for those in slots or under the player's finger.</summary>
    public void ClearList()
    {
        draggingParent = null;
        optionalItemScrollView.ClearListItem();
        foreach (var cell in itemCells)
            if (!IsOutsideList(cell))
                cell.Object.Destroy();

        itemCells.RemoveAll(static cell => cell.IsDestroyed);
        UpdateEmptyListText();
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
