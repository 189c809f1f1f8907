namespace Vantor;

/// <summary>
/// A target at which tutorials can point: an item in the inventory drawer of the current page. This class changes the drawer's settings until
/// <see cref="Release"/> is called.
/// </summary>
public class InventoryTarget : TargetObject
{
    public int itemIndex;
    public bool forceOpenInventory, closeWhenDragItem, closeWhenFindSlot = true;

    /// <summary>Decides at which items the tutorial can point. Null for any item.</summary>
    public Predicate<RuntimeItemData>? itemFilter;

    /// <summary>True to skip items that a collection needs.</summary>
    public bool skipCollectionItems;

    /// <summary>True if the tutorial step also works without this item. If no item fits, the step only points at its other objects.</summary>
    public bool isOptional;

    /// <summary>True to choose the item with the lowest price.</summary>
    public bool chooseCheapest;

    NewInventory? inventory;
    bool originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot;

    /// <summary>True if the drawer's list may be scrolled to the item. False if the player is already using the list, or after it was scrolled once.</summary>
    bool canScrollList;

    protected override void Initialize()
    {
        base.Initialize();
        FindInventory();
    }

    void FindInventory()
    {
        if (inventory.NullIfDestroyed() is { Object.IsActiveInHierarchy: true })
            return;

        Release();
        inventory = World.Current.Scenes.Find<NewInventory>();
        if (inventory is null)
            return;

        canScrollList = !inventory.IsOpen() || HelperCore.HasTutorial();
        if (forceOpenInventory && GameData.Inventory.itemsData.Exists(MatchesFilter))
            inventory.Open();
        originalValueCloseWhenDragItem = inventory.closeWhenDragitem;
        originalValueCloseWhenFindSlot = inventory.closeWhenFindSlot;
        inventory.closeWhenDragitem = closeWhenDragItem;
        inventory.closeWhenFindSlot = closeWhenFindSlot;
    }

    public override bool CanGetTarget()
    {
        FindInventory();
        return GetTarget() is not null || isOptional && inventory is { RefillList: not null };
    }

    public override SceneObject? GetTarget()
    {
        if (inventory.NullIfDestroyed() is not { Object.IsActiveInHierarchy: true } drawer)
            return null;

        var list = drawer.uiItemList.optionalItemScrollView;
        var cells = drawer.uiItemList.Cells.Where(CanBeDragged).ToList();
        if (ChooseCell(cells.FindAll(cell => cell.draggableItem is not { IsOutsideList: false } || list.IsCellInView(cell))) is { } visibleCell)
            return visibleCell.Object;
        if (!canScrollList || ChooseCell(cells) is not { } hiddenCell)
            return null;

        canScrollList = false;
        list.ScrollToCell(hiddenCell);
        return hiddenCell.Object;
    }

    ItemCell? ChooseCell(List<ItemCell> cells) =>
        chooseCheapest ? cells.MinBy(static cell => cell.runtimeItemData!.price) : cells.ElementAtOrDefault(itemIndex) ?? cells.FirstOrDefault();

    bool MatchesFilter(RuntimeItemData item) =>
        itemFilter?.Invoke(item) != false && !(skipCollectionItems && GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item));

    /// <summary>Returns whether the player owns the cell's item and can drag it into a slot, and whether the tutorial may point at this item.</summary>
    bool CanBeDragged(ItemCell cell) =>
        !cell.IsDestroyed && cell is { runtimeItemData: { } item, draggableItem: null or { canDrag: true } } && MatchesFilter(item)
        && GameData.Inventory.itemsData.Exists(owned => owned.playerItemId == item.playerItemId);

    public override void Release()
    {
        if (inventory.NullIfDestroyed() is { } drawer)
        {
            drawer.closeWhenDragitem = originalValueCloseWhenDragItem;
            drawer.closeWhenFindSlot = originalValueCloseWhenFindSlot;
        }

        inventory = null;
    }
}
