namespace Vantor;

/// <summary>
/// A target at which tutorials can point: an item in the inventory drawer of the current page. This class changes the drawer's settings until
/// <see cref="Release"/> is called.
/// </summary>
public class InventoryTarget : TargetObject
{
    /// <summary>The position of the item among those that fit. If there are fewer items, the tutorial points at the first.</summary>
    public int itemIndex;

    /// <summary>True to open the drawer, if the player owns an item that fits.</summary>
    public bool forceOpenInventory;

    /// <summary>Whether the drawer closes when the player drags an item out of it, and when the item has found a slot.</summary>
    public bool closeWhenDragItem, closeWhenFindSlot = true;

    /// <summary>Decides at which items the tutorial can point. Null for any item.</summary>
    public Predicate<RuntimeItemData>? itemFilter;

    /// <summary>True to skip items that a collection needs.</summary>
    public bool skipCollectionItems;

    /// <summary>True if the tutorial step also works without this item. If no item fits, the step only points at its other objects.</summary>
    public bool isOptional;

    /// <summary>True to choose the item with the lowest price.</summary>
    public bool chooseCheapest;

    NewInventory? inventory;

    /// <summary>The drawer's settings before this class has changed them.</summary>
    bool originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot;

    /// <summary>True if the drawer's list may be scrolled to the item. False if the player is already using the list, or after it was scrolled once.</summary>
    bool canScrollList;

    /// <summary>True if the drawer was found and is still shown.</summary>
    bool IsDrawerShown => inventory.NullIfDestroyed() is { Object.IsActiveInHierarchy: true };

    protected override void Initialize()
    {
        base.Initialize();
        FindInventory();
    }

    /// <summary>Finds the drawer of the current page, and prepares it for the tutorial. Does nothing if this has already happened.</summary>
    void FindInventory()
    {
        if (IsDrawerShown)
            return;

        // the drawer of the previous page gets its own settings back
        Release();
        inventory = World.Current.Scenes.Find<NewInventory>();
        if (inventory is null)
            return;

        // don't scroll a list that the player has already opened, unless a tutorial is running
        canScrollList = !inventory.IsOpen() || HelperCore.HasTutorial();

        if (forceOpenInventory && GameData.Inventory.itemsData.Exists(MatchesFilter))
            inventory.Open();
        ChangeClosingSettings(inventory);
    }

    /// <summary>Makes the drawer close when this target's settings say so. <see cref="Release"/> restores the original settings.</summary>
    void ChangeClosingSettings(NewInventory drawer)
    {
        originalValueCloseWhenDragItem = drawer.closeWhenDragitem;
        originalValueCloseWhenFindSlot = drawer.closeWhenFindSlot;
        drawer.closeWhenDragitem = closeWhenDragItem;
        drawer.closeWhenFindSlot = closeWhenFindSlot;
    }

    /// <summary>Returns whether the item is found. True also if an optional item is missing in the drawer.</summary>
    public override bool CanGetTarget()
    {
        FindInventory();
        var isFound = GetTarget() is not null;
        return isFound || isOptional && IsDrawerFilled;
    }

    /// <summary>True once the drawer was filled for the first time, which sets its function for filling it again.</summary>
    bool IsDrawerFilled => inventory is { LastFill: not null };

    /// <summary>Returns an item that the player can see. If there is none, returns a hidden item and scrolls the list to it, but only once.</summary>
    public override SceneObject? GetTarget()
    {
        if (!IsDrawerShown)
            return null;

        var fittingCells = inventory!.uiItemList.Cells.Where(CanPointAt).ToList();
        var visibleCell = ChooseCell(fittingCells.FindAll(IsVisible));
        if (visibleCell is not null)
            return visibleCell.Object;

        var hiddenCell = ChooseCell(fittingCells);
        if (hiddenCell is null || !canScrollList)
            return null;

        canScrollList = false;
        inventory.uiItemList.optionalItemScrollView.ScrollToCell(hiddenCell);
        return hiddenCell.Object;
    }

    /// <summary>Returns whether the player can see an item of the drawer without scrolling.</summary>
    bool IsVisible(ItemCell cell)
    {
        // an item that lies in a slot, outside the list, is always visible
        var isInList = cell.draggableItem is { IsOutsideList: false };
        return !isInList || inventory!.uiItemList.optionalItemScrollView.IsCellInView(cell);
    }

    /// <summary>Returns the cell at which the tutorial points, or null if the list is empty.</summary>
    ItemCell? ChooseCell(List<ItemCell> cells)
    {
        if (chooseCheapest)
            return cells.MinBy(static cell => cell.runtimeItemData!.price);

        return cells.ElementAtOrDefault(itemIndex) ?? cells.FirstOrDefault();
    }

    /// <summary>Returns whether the tutorial may point at this item.</summary>
    bool MatchesFilter(RuntimeItemData item)
    {
        if (itemFilter?.Invoke(item) == false)
            return false;

        return !skipCollectionItems || !GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);
    }

    /// <summary>Returns whether the tutorial may point at the cell's item, and the player owns this item and can drag it into a slot.</summary>
    bool CanPointAt(ItemCell cell)
    {
        var item = cell.runtimeItemData;
        if (cell.IsDestroyed || item is null)
            return false;

        var isDragForbidden = cell.draggableItem is { canDrag: false };
        if (isDragForbidden || !MatchesFilter(item))
            return false;

        // the drawer may still show an item that the player no longer owns
        return GameData.Inventory.itemsData.Exists(owned => owned.playerItemId == item.playerItemId);
    }

    /// <summary>Restores the drawer's own settings, which <see cref="ChangeClosingSettings"/> has replaced.</summary>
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
