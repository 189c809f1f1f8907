namespace Vantor;

/// <summary>A drawer of items on a building's page. The player drags them into the building's slots.</summary>
public partial class NewInventory : Component
{
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> runtimePlayerInvetoryScriptableReference = new();

    /// <summary>True to fill the list of items as soon as this component is created.</summary>
    public bool onAwake;

    /// <summary>True to fill the list again when the player gets or loses an item.</summary>
    public bool updateListWhenAddOrRemoveItem = true;

    /// <summary>True to destroy an item's cell when the item is removed from the inventory, even if the cell lies in a slot.</summary>
    public bool destroyItemCellWhenItemIsRemoved;

    /// <summary>True to close the drawer when an item has been put into a slot.</summary>
    public bool closeWhenFindSlot;

    /// <summary>True to hide items that the building doesn't accept, instead of showing them in grey.</summary>
    public bool hidesRejectedItems;

    /// <summary>True to close the drawer when the player begins to drag an item.</summary>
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

    /// <summary>Seconds in which a drawer that was opened behind a loading screen gets its width. The loading screen still covers it then.</summary>
    const float HiddenSeconds = 0.15f;

    readonly Listeners listeners = new();

    /// <summary>A copy of the player's inventory from the last time that the drawer's list was filled.</summary>
    readonly List<RuntimeItemData> listedItems = [];
    AnchoredRect? drawer;
    bool invetoryIsOpen;

    /// <summary>Until this time, the drawer changes its width without an animation.</summary>
    double hiddenUntil;

    /// <summary>The key under which the list's scroll position is stored for the next time that the player opens this page.</summary>
    string scrollPositionKey = "";

    /// <summary>Raised when a cell has been put into a slot or back into the list.</summary>
    public event Action<ItemCell>? OnItemChangeSlotEvent;
    public event Action<SlotDropItem, ItemCell>? OnItemDropSlotEvent;
    public event Action<ItemCell>? OnItemDropInventoryEvent;

    /// <summary>Fills the list again with the same filters and order as the last time. Null until it is filled for the first time.</summary>
    public Action? LastFill { get; private set; }

    List<RuntimeItemData> Items => runtimePlayerInvetoryScriptableReference.Value.Data.itemsData;

    protected override void OnCreated()
    {
        RestoreScrollPosition();
        var mustFillList = onAwake;
        if (mustFillList)
            FillList();

        // a tap on the button opens or closes the drawer
        invetoryButton?.Clicked.Add(InvetoryButtonEvent);
        UpdateButtonPicture();

        listeners
            .Add<OnPlayerInventoryItemAdded>(OnItemAdded)
            .Add<OnPlayerInventoryItemRemoved>(OnItemRemoved)
            .Add<OnPlayerDataChanged>(_ => RefillIfChanged());
    }

    /// <summary>Scrolls the list to where it was when the player last saw this drawer.</summary>
    void RestoreScrollPosition()
    {
        scrollPositionKey = GetScenePath(Object);
        if (World.GetSingleton<InventoryScrollPositions>().TryGetValue(scrollPositionKey, out var previousPosition))
            uiItemList.optionalItemScrollView.SetStartScrollPosition(previousPosition);
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        World.GetSingleton<InventoryScrollPositions>()[scrollPositionKey] = uiItemList.optionalItemScrollView.ScrollPosition;
    }

    protected override void OnLateStep()
    {
        if (drawer is not null)
            AdjustWidth(drawer);
    }

    /// <summary>Fits the drawer to the number of its cards. The width of an open drawer changes smoothly.</summary>
    void AdjustWidth(AnchoredRect drawer)
    {
        var width = drawer.SizeDelta.X;
        var targetWidth = GetDrawerWidth();
        if (width == targetWidth)
            return;

        var difference = targetWidth - width;
        var isHidden = World.Time.UnscaledSeconds < hiddenUntil;
        var isAnimated = invetoryIsOpen && !isHidden && MathF.Abs(difference) > 1;
        if (isAnimated)
            width += difference * MathF.Min(1, WidthChangeSpeed * World.Time.UnscaledDeltaSeconds);
        else
            width = targetWidth;

        drawer.SizeDelta = drawer.SizeDelta with { X = width };
    }

    /// <summary>Returns the names of the scene, the object's parents and the object itself, separated by slashes.</summary>
    static string GetScenePath(SceneObject thing)
    {
        var parentPath = thing.Parent is { } parent ? GetScenePath(parent) : thing.Scene?.Name;
        return $"{parentPath}/{thing.Name}";
    }

    public bool IsOpen() => invetoryIsOpen;

    /// <summary>Opens the drawer. Does nothing if it is already open.</summary>
    public void Open()
    {
        if (invetoryIsOpen)
            return;

        invetoryIsOpen = true;
        uiBasePage?.DoPageOpen(); // moves the drawer and its button upwards
        if (World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.GATE_TRANSITION) == true)
            SkipOpeningAnimation();
        UpdateButtonPicture();
    }

    /// <summary>Shows the drawer at its place at once, because the player can't see it yet.</summary>
    void SkipOpeningAnimation()
    {
        hiddenUntil = World.Time.UnscaledSeconds + HiddenSeconds;
        if (uiBasePage is UIPage page)
            foreach (var transition in page.transitions)
                transition.SkipAnimation();
    }

    /// <summary>Opens the drawer after a tap on an empty slot. If it is already open, a short animation draws attention to it.</summary>
    public void OpenOrHighlight()
    {
        if (invetoryIsOpen)
            uiItemList.Object.PlayTapFeedback();
        Open();
    }

    /// <summary>Closes the drawer. Does nothing if it is already closed.</summary>
    public void Close()
    {
        if (!invetoryIsOpen)
            return;

        invetoryIsOpen = false;
        uiBasePage?.DoPageClose(); // moves the drawer and its button downwards
        UpdateButtonPicture();
    }

    /// <summary>Opens the drawer if it is closed, and closes it otherwise.</summary>
    void InvetoryButtonEvent()
    {
        if (invetoryIsOpen)
            Close();
        else
            Open();
    }

    void UpdateButtonPicture() => inventoryButtonImage?.Picture = invetoryIsOpen ? closeInvetorySprite : openInvetorySprite;

    public void SetSorterItemsSettings(SorterItemsSettings settings) => sorterItemsSettings = settings;

    /// <summary>Lists the player's items again with other filters and another sort order.</summary>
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

    /// <summary>Lists the items in the same way, but without the reasons for rejected items.</summary>
    public void FillList(RuntimeSortFilterData sorter)
    {
        var (accepted, rejected) = sorter.CompleteFilterAndSortItems(Items);
        ShowItems(accepted, rejected, rejectingFilters: null);
        LastFill = () => FillList(sorter);
    }

    /// <param name="rejectingFilters">The filters that say why items are rejected. Null to show no reasons.</param>
    void ShowItems(List<RuntimeItemData> accepted, List<RuntimeItemData> rejected, RuntimeSortFilterData? rejectingFilters)
    {
        listedItems.Clear();
        listedItems.AddRange(Items);

        var shownRejectedItems = hidesRejectedItems ? null : rejected;
        uiItemList.SetDraggableItems(OnItemChangeSlots, accepted, draggingParent, shownRejectedItems, OnItemStartDrag, rejectingFilters);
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

    /// <summary>Called when a cell has been put into a slot or back into the list.</summary>
    void OnItemChangeSlots(ItemCell cell)
    {
        var slot = cell.draggableItem?.currentSlot;
        if (slot is not null)
            OnItemPutIntoSlot(cell, slot);
        else
            OnItemPutBackIntoList(cell);

        OnItemChangeSlotEvent?.Invoke(cell);
        uiItemList.CheckIsEmpty(); // shows or hides the text for an empty list
    }

    void OnItemPutBackIntoList(ItemCell cell) => OnItemDropInventoryEvent?.Invoke(cell);

    void OnItemPutIntoSlot(ItemCell cell, SlotDropItem slot)
    {
        if (closeWhenFindSlot)
            Close();
        OnItemDropSlotEvent?.Invoke(slot, cell);
        Send(new OnItemDropSlot(cell, slot));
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

    /// <summary>Removes the item from the list. Its cell stays visible if it lies in a slot, for example because a workshop has taken the item.</summary>
    void OnItemRemoved(OnPlayerInventoryItemRemoved removed)
    {
        if (!updateListWhenAddOrRemoveItem)
            return;

        var cell = uiItemList.GetItemCellByItem(removed.item);
        var isInSlot = cell?.draggableItem is { IsOutsideList: true };
        var staysInSlot = isInSlot && !destroyItemCellWhenItemIsRemoved;
        RemoveItemCellFromInventory(removed.item, destroy: !staysInSlot);
        LastFill?.Invoke();
    }

    /// <param name="destroy">True to destroy the item's cell, false if the cell stays where it is, for example in a slot.</param>
    public void RemoveItemCellFromInventory(RuntimeItemData item, bool destroy) => RemoveAndReturnCellFormInventory(item, destroy);

    /// <summary>Removes an item's cell from the list and returns it, or null if the item isn't listed.</summary>
    public ItemCell? RemoveAndReturnCellFormInventory(RuntimeItemData item, bool destroy)
    {
        var cell = uiItemList.GetItemCellByItem(item);
        if (cell is not null)
            uiItemList.RemoveItemList(item, destroy);
        return cell;
    }

    /// <summary>Creates a cell for an item in a slot, without the player dragging it there. The item may also have a cell in the list.</summary>
    /// <param name="startDrag">Called when the player begins to drag the new cell.</param>
    /// <param name="removeItemCellFromInventory">Whether to remove the item's cell from the list. If not, it stays there until the list is refilled.</param>
    public ItemCell CreateSlottedItemCell(RuntimeItemData item, SlotDropItem slotDropItem, Action? startDrag, bool removeItemCellFromInventory)
    {
        var cellInList = uiItemList.GetItemCellByItem(item);
        var cellInSlot = uiItemList.InitializeItem(OnItemChangeSlots, item, startDrag);

        // if the player drags the new cell into the list, it gets the place of the other one
        if (cellInList is not null)
            cellInSlot.OrderIndex = cellInList.OrderIndex;

        MoveIntoSlot(cellInSlot, slotDropItem);
        if (removeItemCellFromInventory)
            RemoveFromList(item, cellInList);
        return cellInSlot;
    }

    /// <summary>Removes an item from the list. Also destroys its cell, unless the cell is outside the list, for example in a slot.</summary>
    void RemoveFromList(RuntimeItemData item, ItemCell? cell)
    {
        var isStillInList = cell is { draggableItem.IsOutsideList: false };
        uiItemList.RemoveItemList(item, destroy: isStillInList);
    }

    /// <summary>Moves a cell from the list into a slot. The cell returns to the list when it leaves the slot.</summary>
    static void MoveIntoSlot(ItemCell cell, SlotDropItem slot)
    {
        var draggableItem = cell.draggableItem!;
        draggableItem.SetOriginalParent(cell.Object.Parent!);
        draggableItem.SetCurrentSlot(slot, sendCallback: true);
    }

    public bool HasSpace() => runtimePlayerInvetoryScriptableReference.Value.Data.HasSpace();

    public UIItemList GetUIItemList() => uiItemList;

    public void SetInfoItemPrefab(PooledTemplate<ItemInfoView>? template) => uiItemList.SetInfoItemPrefab(template);
}
