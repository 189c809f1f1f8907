namespace Vantor;

/// <summary>A drawer of items on a building's page. The player drags them into the building's slots.</summary>
public partial class NewInventory : Component
{
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> runtimePlayerInvetoryScriptableReference = new();

    /// <summary>True to fill the list of items as soon as this component is created.</summary>
    public bool onAwake;
    public bool updateListWhenAddOrRemoveItem = true;

    /// <summary>True to destroy an item's cell when the item is removed from the inventory, even if the cell lies in a slot.</summary>
    public bool destroyItemCellWhenItemIsRemoved;
    public bool closeWhenFindSlot;

    /// <summary>True to hide items that the building doesn't accept, instead of showing them in grey.</summary>
    public bool hidesRejectedItems;
    public bool closeWhenDragitem;

    /// <summary>The filters and the sort order of the items in the drawer.</summary>
    public SorterItemsSettings sorterItemsSettings = new();
    public UIItemList uiItemList = null!;

    /// <summary>The parent of a cell while it is dragged. It lies above all slots.</summary>
    public SceneObject draggingParent = null!;
    public UIBasePage? uiBasePage;
    public Button? invetoryButton;

    /// <summary>The picture on the button: <see cref="openInvetorySprite"/> or <see cref="closeInvetorySprite"/>.</summary>
    public Image? inventoryButtonImage;
    public Picture? openInvetorySprite, closeInvetorySprite;

    const float WidthChangeSpeed = 14;

    readonly Listeners listeners = new();

    /// <summary>A copy of the player's inventory from the last time that the drawer's list was filled.</summary>
    readonly List<RuntimeItemData> listedItems = [];
    AnchoredRect? drawer;
    bool invetoryIsOpen;

    /// <summary>The key under which the list's scroll position is stored for the next time that the player opens this page.</summary>
    string scrollPositionKey = "";

    /// <summary>Raised when a cell has been put into a slot or back into the list.</summary>
    public event Action<ItemCell>? OnItemChangeSlotEvent;
    public event Action<SlotDropItem, ItemCell>? OnItemDropSlotEvent;
    public event Action<ItemCell>? OnItemDropInventoryEvent;

    /// <summary>Repeats the last call that filled the list, with the same filters and order.</summary>
    public Action? LastFill { get; private set; }

    List<RuntimeItemData> Items => runtimePlayerInvetoryScriptableReference.Value.Data.itemsData;

    protected override void OnCreated()
    {
        scrollPositionKey = GetScenePath(Object);
        if (World.GetSingleton<InventoryScrollPositions>().TryGetValue(scrollPositionKey, out var offset))
            uiItemList.optionalItemScrollView.SetStartScrollPosition(offset);
        if (onAwake)
            FillList();
        invetoryButton?.Clicked.Add(InvetoryButtonEvent);
        ShowButton();
        listeners.Add<OnPlayerInventoryItemAdded>(OnItemAdded).Add<OnPlayerInventoryItemRemoved>(OnItemRemoved)
            .Add<OnPlayerDataChanged>(_ => RefillIfChanged());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        World.GetSingleton<InventoryScrollPositions>()[scrollPositionKey] = uiItemList.optionalItemScrollView.ScrollPosition;
    }

    protected override void OnLateStep()
    {
        if (drawer is null || GetDrawerWidth() is var targetWidth && drawer.SizeDelta.X == targetWidth)
            return;

        var difference = targetWidth - drawer.SizeDelta.X;
        var isAnimated = invetoryIsOpen && MathF.Abs(difference) > 1;
        drawer.SizeDelta =
            drawer.SizeDelta with
            {
                X = isAnimated ? drawer.SizeDelta.X + difference * MathF.Min(1, WidthChangeSpeed * World.Time.UnscaledDeltaSeconds) : targetWidth,
            };
    }

    static string GetScenePath(SceneObject thing) => $"{(thing.Parent is { } parent ? GetScenePath(parent) : thing.Scene?.Name)}/{thing.Name}";

    public bool IsOpen() => invetoryIsOpen;

    public void Open()
    {
        if (invetoryIsOpen)
            return;

        invetoryIsOpen = true;
        uiBasePage?.DoPageOpen();
        ShowButton();
    }

    /// <summary>Opens the drawer after a tap on an empty slot. If it is already open, a short animation draws attention to it.</summary>
    public void OpenOrHighlight()
    {
        if (invetoryIsOpen)
            uiItemList.Object.PlayTapFeedback();
        Open();
    }

    public void Close()
    {
        if (!invetoryIsOpen)
            return;

        invetoryIsOpen = false;
        uiBasePage?.DoPageClose();
        ShowButton();
    }

    void InvetoryButtonEvent()
    {
        if (invetoryIsOpen)
            Close();
        else
            Open();
    }

    void ShowButton() => inventoryButtonImage?.Picture = invetoryIsOpen ? closeInvetorySprite : openInvetorySprite;

    public void SetSorterItemsSettings(SorterItemsSettings settings) => sorterItemsSettings = settings;

    public void FillList(SorterItemsSettings settings)
    {
        SetSorterItemsSettings(settings);
        FillList();
    }

    /// <summary>Lists first the items that the building accepts, then the others with the reason why they are rejected.</summary>
    public void FillList()
    {
        var (accepted, rejected) = HelperItemsSorter.SorterItems(sorterItemsSettings, Items, out var sortFilterData);
        ShowItems(accepted, rejected, sortFilterData);
        LastFill = FillList;
    }

    public void FillList(RuntimeSortFilterData sorter)
    {
        var (accepted, rejected) = sorter.CompleteFilterAndSortItems(Items);
        ShowItems(accepted, rejected, null);
        LastFill = () => FillList(sorter);
    }

    void ShowItems(List<RuntimeItemData> accepted, List<RuntimeItemData> rejected, RuntimeSortFilterData? reasons)
    {
        listedItems.Clear();
        listedItems.AddRange(Items);
        uiItemList.SetDraggableItems(OnItemChangeSlots, accepted, draggingParent, hidesRejectedItems ? null : rejected, OnItemStartDrag, reasons);
    }

    /// <summary>Fills the list again if the player's items have changed since it was last filled.</summary>
    void RefillIfChanged()
    {
        if (updateListWhenAddOrRemoveItem && !listedItems.SequenceEqual(Items))
            LastFill?.Invoke();
    }

    /// <summary>Lists the player's items again, filtered and sorted by <see cref="sorterItemsSettings"/>.</summary>
    public void ResetItems()
    {
        Clear();
        FillList();
    }

    public void Clear() => uiItemList.ClearList();

    void OnItemChangeSlots(ItemCell cell)
    {
        if (cell.draggableItem?.currentSlot is { } slot)
        {
            if (closeWhenFindSlot)
                Close();
            OnItemDropSlotEvent?.Invoke(slot, cell);
            Send(new OnItemDropSlot(cell, slot));
        }
        else
            OnItemDropInventoryEvent?.Invoke(cell);
        OnItemChangeSlotEvent?.Invoke(cell);
        uiItemList.CheckIsEmpty();
    }

    void OnItemStartDrag()
    {
        if (closeWhenDragitem)
            Close();
    }

    void OnItemAdded(OnPlayerInventoryItemAdded added)
    {
        if (updateListWhenAddOrRemoveItem)
            LastFill?.Invoke();
    }

    void OnItemRemoved(OnPlayerInventoryItemRemoved removed)
    {
        if (!updateListWhenAddOrRemoveItem)
            return;

        // if the removed item lies in a slot, its cell stays there unless destroyItemCellWhenItemIsRemoved is set
        var isInSlot = uiItemList.GetItemCellByItem(removed.item)?.draggableItem is { IsOutsideList: true };
        RemoveItemCellFromInventory(removed.item, destroyItemCellWhenItemIsRemoved || !isInSlot);
        LastFill?.Invoke();
    }

    public void RemoveItemCellFromInventory(RuntimeItemData item, bool destroy) => RemoveAndReturnCellFormInventory(item, destroy);

    public ItemCell? RemoveAndReturnCellFormInventory(RuntimeItemData item, bool destroy)
    {
        var cell = uiItemList.GetItemCellByItem(item);
        if (cell is not null)
            uiItemList.RemoveItemList(item, destroy);
        return cell;
    }

    /// <summary>Creates a new cell for an item and puts the cell into a slot, without the player dragging it there.</summary>
    public ItemCell CreateSlottedItemCell(RuntimeItemData item, SlotDropItem slotDropItem, Action? startDrag, bool removeItemCellFromInventory)
    {
        var listed = uiItemList.GetItemCellByItem(item);
        var cell = uiItemList.InitializeItem(OnItemChangeSlots, item, startDrag);
        cell.OrderIndex = listed?.OrderIndex ?? cell.OrderIndex;
        cell.draggableItem!.SetOriginalParent(cell.Object.Parent!);
        cell.draggableItem.SetCurrentSlot(slotDropItem, sendCallback: true);
        if (removeItemCellFromInventory)
            uiItemList.RemoveItemList(item, destroy: listed is { draggableItem.IsOutsideList: false });
        return cell;
    }

    public bool HasSpace() => runtimePlayerInvetoryScriptableReference.Value.Data.HasSpace();

    public UIItemList GetUIItemList() => uiItemList;

    public void SetInfoItemPrefab(PooledTemplate<ItemInfoView>? template) => uiItemList.SetInfoItemPrefab(template);
}
