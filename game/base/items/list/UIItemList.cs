namespace Vantor.UI;

/// <summary>The draggable cells of a drawer, in the order in which it is given the items.</summary>
public class UIItemList : Component
{
    public Template<ItemCell> itemPrefab = null!;

    /// <summary>What a workshop tells of an item while it is pressed or dragged.</summary>
    public Template<ItemInfoView>? infoItemPrefab;

    /// <summary>Seen while no cell is left outside a slot.</summary>
    public SceneObject? emptySlotText;
    public DraggableItemScrollView optionalItemScrollView = null!;

    List<ItemCell> itemCells = [];
    public IReadOnlyList<ItemCell> Cells => itemCells;
    SceneObject? draggingParent;

    /// <summary>Shows these items, then those that can't be used. A cell keeps its item from one call to the next, so that one
    /// which is in a slot or under a finger stays there.</summary>
    /// <param name="sortFilterData">Knows why an item can't be used.</param>
    public void SetDraggableItems(Action<ItemCell> changeItemPositionCallback, List<RuntimeItemData> items, SceneObject draggingParent,
        List<RuntimeItemData>? disableItems = null, Action? itemStartDrag = null, RuntimeSortFilterData? sortFilterData = null)
    {
        var known = new Dictionary<string, ItemCell>();
        foreach (var cell in itemCells.Where(static cell => !cell.IsDestroyed).OrderByDescending(static cell => cell.draggableItem is { IsAway: true }))
            if (!known.TryAdd(cell.runtimeItemData!.playerItemId, cell) && cell.draggableItem is not { IsAway: true })
                cell.Object.Destroy();
        itemCells = new(items.Count + (disableItems?.Count ?? 0));
        optionalItemScrollView.ClearListItem();
        this.draggingParent = draggingParent;
        using (World.Build())
        {
            foreach (var item in items)
                Take(item).EnableItem();
            foreach (var item in disableItems ?? [])
                Take(item).DisableItem(sortFilterData);
        }
        foreach (var cell in known.Values)
            if (cell.draggableItem is not { IsAway: true })
                cell.Object.Destroy();
        CheckIsEmpty();

        // its place in this order is where a cell comes back to
        ItemCell Take(RuntimeItemData item)
        {
            if (!known.Remove(item.playerItemId, out var cell))
                return InitializeItem(changeItemPositionCallback, item, itemStartDrag);
            cell.Rank = itemCells.Count;
            itemCells.Add(cell);
            cell.SetItem(item).Forget();
            if (cell.draggableItem is not { IsAway: true } || optionalItemScrollView.IsHere(cell))
                optionalItemScrollView.AddItem(cell);
            return cell;
        }
    }

    /// <summary>Adds a cell at the end.</summary>
    public ItemCell InitializeItem(Action<ItemCell> changeItemPositionCallback, RuntimeItemData item, Action? itemStartDrag = null)
    {
        var cell = ItemCell.Create(itemPrefab, optionalItemScrollView.scrollRect.Content.Object);
        cell.SetItem(item).Forget();
        cell.draggableItem!.InitializeDraggableItem(changeItemPositionCallback, draggingParent!, optionalItemScrollView, infoItemPrefab);
        if (itemStartDrag is not null)
            cell.draggableItem.startDragEvent.Add(itemStartDrag);
        cell.Rank = itemCells.Count;
        itemCells.Add(cell);
        optionalItemScrollView.AddItem(cell);
        emptySlotText?.SetActive(false);
        return cell;
    }

    public void CheckIsEmpty() => emptySlotText?.SetActive(itemCells.TrueForAll(static cell => cell.draggableItem?.currentSlot is not null));

    public void AddItemList(ItemCell cell) => itemCells.Add(cell);

    /// <summary>Takes an item's cell out of the list.</summary>
    public void RemoveItemList(RuntimeItemData item, bool destroy)
    {
        if (GetItemCellByItem(item) is not { } cell)
            return;
        RemoveItemList(cell);
        RemoveItemListHolder(cell, destroy);
    }

    /// <summary>Forgets a cell, which stays where it is.</summary>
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

    /// <summary>The cell of an item, also when the item is another copy of it.</summary>
    public ItemCell? GetItemCellByItem(RuntimeItemData item) => itemCells.Find(cell => cell.runtimeItemData!.playerItemId == item.playerItemId);

    public void ClearList()
    {
        draggingParent = null;
        optionalItemScrollView.ClearListItem();
        foreach (var cell in itemCells)
            if (cell.draggableItem is not { IsAway: true })
                cell.Object.Destroy();
        itemCells.RemoveAll(static cell => cell.IsDestroyed);
        CheckIsEmpty();
    }

    public IReadOnlyList<ItemCell> GetItemCells() => itemCells;

    /// <summary>Gives all cells, also those that are there already, a panel that tells more of their items.</summary>
    public void SetInfoItemPrefab(Template<ItemInfoView>? template)
    {
        infoItemPrefab = template;
        foreach (var cell in itemCells)
            cell.draggableItem?.itemInfoPrefab = template;
    }
}
