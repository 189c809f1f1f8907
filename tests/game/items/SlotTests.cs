namespace Tests.Game.Items;

/// <summary>Tests dragging items between a list and the two slots above it.</summary>
public sealed class SlotTests : UiTest
{
    /// <summary>A point between the slots and the list. An item that is dropped there returns to the list.</summary>
    static readonly Vector2 outsideSlots = new(640, 400);

    readonly PlayerInventoryData inventory;
    readonly NewInventory inventoryDrawer;
    readonly SlotDropItem leftSlot, rightSlot;

    /// <summary>
    /// What has happened, in order: "item 0 in left slot" if the item with the id 0 was put into the left slot,
    /// "item 0 in list" if it returned to the list, and the names of opened popups.
    /// </summary>
    readonly List<string> events = [];

    /// <summary>The slots wait for this answer before they accept or refuse an item. If it is null, they accept every item at once.</summary>
    TaskCompletionSource<bool>? pendingSlotAnswer;

    /// <summary>Creates two slots and an open drawer with three items. The last item is broken, so the slots don't accept it.</summary>
    public SlotTests()
    {
        inventory = GameData.Inventory;
        inventory.itemsLimitCount = 4;
        AddItemsToInventory(count: 3);
        inventory.itemsData[2].state = ItemState.BROKEN;

        // while an item is dragged, it is on this layer
        var draggingLayer = Screen.AddChild("above").FillParent();
        var sorterSettings = new SorterItemsSettings { possibleItemStates = ItemStateFlag.NORMAL };
        inventoryDrawer = NewInventory.Build(Screen, draggingLayer, sorterSettings,
            cellTemplate: ItemListFactory.DraggableCellWithDetailsTemplate);

        RecordEvents();

        leftSlot = AddSlot(slotNumber: 1, x: -200);
        rightSlot = AddSlot(slotNumber: 2, x: 200);

        // a dragged item must appear above the slots
        draggingLayer.SetAsLastSibling();
        StepWorld();
        inventoryDrawer.Open();
        StepWorld(30);
    }

    void RecordEvents()
    {
        inventoryDrawer.OnItemDropSlotEvent += (slot, cell) => events.Add($"item {cell.runtimeItemData!.playerItemId} in {GetSlotName(slot)}");
        inventoryDrawer.OnItemDropInventoryEvent += cell => events.Add($"item {cell.runtimeItemData!.playerItemId} in list");
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => events.Add(open.targetPopup));

        string GetSlotName(SlotDropItem slot) => slot == leftSlot ? "left slot" : "right slot";
    }

    /// <summary>Adds undamaged items. The id and the price of each are its index in the inventory.</summary>
    void AddItemsToInventory(int count)
    {
        for (var added = 0; added < count; added++)
        {
            var index = inventory.itemsData.Count;
            inventory.itemsData.Add(CreateItem($"{index}", price: index));
        }
    }

    static RuntimeItemData CreateItem(string id, int price = 0) =>
        new() { playerItemId = id, price = price, state = ItemState.NORMAL, appraisalStatus = AppraisalStatus.UNAPPRAISABLE };

    SlotDropItem AddSlot(int slotNumber, float x)
    {
        var slot = Screen.AddItemSlot(inventoryDrawer.draggingParent, inventoryDrawer.uiItemList.optionalItemScrollView, $"slot{slotNumber}");
        slot.Rect.PlaceAtAnchor(new(0.5f), ItemCardFactory.SmallCardSize, new(x, 150));
        slot.InitializeSlot(slotNumber, async (_, _) => pendingSlotAnswer is null || await pendingSlotAnswer.Task, canDragBack: true);
        return slot;
    }

    /// <summary>Adds a component that puts each item into a slot when the player taps the item in the list.</summary>
    /// <param name="findSlot">Returns the slot for the tapped item, or null if no slot is free.</param>
    ItemToSlotByClick AddTapHandler(Func<SlotDropItem?> findSlot) => ItemToSlotByClick.Build(Screen, inventoryDrawer, findSlot);

    /// <summary>Returns the cell that shows an item, which lies in the list or in a slot.</summary>
    ItemCell GetCellOfItem(int itemIndex) => inventoryDrawer.uiItemList.GetItemCellByItem(inventory.itemsData[itemIndex])!;

    /// <summary>The cells of the list, from left to right.</summary>
    IReadOnlyList<ItemCell> ListCells => inventoryDrawer.uiItemList.optionalItemScrollView.myItems;

    /// <summary>Fills the list again, as the game does after a change of the inventory.</summary>
    void FillListAgain()
    {
        inventoryDrawer.FillList();
        StepWorld(3);
    }

    static string GetIdOfItemIn(SlotDropItem slot) => slot.GetItemCell()!.runtimeItemData!.playerItemId;

    static Vector2 GetCentre(Component component) => component.Rect.WorldBounds.Centre;

    void DragTo(Component item, Component target) => DragTo(item, GetCentre(target));

    void DragTo(Component item, Vector2 position)
    {
        Drag(GetCentre(item), position);
        StepWorld(15);
    }

    [Fact]
    public void Items_can_be_dragged_between_slots_and_back_to_the_list()
    {
        // from the list to the left slot
        DragTo(GetCellOfItem(0), leftSlot);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal(GetCellOfItem(0), leftSlot.GetItemCell());
        Assert.False(GetCellOfItem(0).itemUI!.itemInfoButton!.IsActiveInHierarchy, "an item in a slot has no details button");

        // from the left slot to the right one
        DragTo(GetCellOfItem(0), rightSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.True(rightSlot.IsOccupied());

        // from the right slot back to the list
        DragTo(GetCellOfItem(0), outsideSlots);
        Assert.False(rightSlot.IsOccupied());
        Assert.Null(GetCellOfItem(0).draggableItem!.currentSlot);
        Assert.True(GetCellOfItem(0).itemUI!.itemInfoButton!.IsActiveInHierarchy);
        Assert.Equal(["item 0 in left slot", "item 0 in right slot", "item 0 in list"], events);
        Assert.True(GetCentre(GetCellOfItem(0)).X < GetCentre(GetCellOfItem(1)).X, "the item has its old place in the list");
    }

    [Fact]
    public void Inventory_drawer_stays_on_screen_when_the_window_size_changes()
    {
        inventoryDrawer.Close();
        StepWorld(30);
        inventoryDrawer.Open();

        // the window becomes narrower while the drawer is still moving up
        const int newWidth = 960;
        StepWorld(3);
        World.Ui.ScreenSizeInPixels = new(newWidth, 720);
        StepWorld(60);

        var panel = inventoryDrawer.uiBasePage!.Rect.WorldBounds;
        var button = inventoryDrawer.invetoryButton!.Rect.WorldBounds;
        const int tolerance = 1;
        Assert.True(panel.Min.Y >= -tolerance && panel.Max.X <= newWidth, $"the drawer lies at {panel}");
        Assert.True(panel.Contains(button.Centre), $"its button lies at {button}");
    }

    [Fact]
    public void Equal_items_are_stacked_and_return_to_their_old_position()
    {
        // items 3, 4 and 5 have the same price, so they are equal
        inventory.itemsLimitCount = 9;
        AddItemsToInventory(count: 4);
        inventory.itemsData[3].price = inventory.itemsData[5].price;
        inventory.itemsData[4].price = inventory.itemsData[5].price;
        FillListAgain();

        // they must form a stack at a single place, where only the first one has a card
        Assert.Equal(3, GetCellOfItem(3).StackSize);
        Assert.Null(GetCellOfItem(4).itemUI);
        Assert.Null(GetCellOfItem(5).itemUI);
        Assert.Equal(GetCentre(GetCellOfItem(3)), GetCentre(GetCellOfItem(5)));

        // a drag from this place must take the first item, and leave the other two
        DragTo(GetCellOfItem(5), leftSlot);
        Assert.Equal(GetCellOfItem(3), leftSlot.GetItemCell());
        Assert.Equal(1, GetCellOfItem(3).StackSize);
        Assert.Equal(2, GetCellOfItem(4).StackSize);

        AssertItemsReturnToOldPositions();
        Assert.Equal(3, GetCellOfItem(3).StackSize);
        Assert.Null(GetCellOfItem(4).itemUI);
    }

    /// <summary>Drags items 0 and 3 from the slots back to the list. Both must get their old positions, although the list has been filled again.</summary>
    void AssertItemsReturnToOldPositions()
    {
        DragTo(GetCellOfItem(0), rightSlot);
        FillListAgain();
        DragTo(GetCellOfItem(3), outsideSlots);
        DragTo(GetCellOfItem(0), outsideSlots);

        // the order is the same as before: item 2 is the last one, because it is broken
        var shownItemIds = ListCells.Select(static cell => cell.runtimeItemData!.playerItemId);
        Assert.Equal(["0", "1", "3", "4", "5", "6", "2"], shownItemIds);
    }

    [Fact]
    public void Refused_item_returns_to_its_position_after_the_list_was_filled_again()
    {
        // the slot doesn't yet answer whether it accepts item 0
        pendingSlotAnswer = new();
        var drop = leftSlot.PutCellIfAccepted(GetCellOfItem(0));
        FillListAgain();

        // the slot refuses the item
        pendingSlotAnswer.SetResult(false);
        StepWorld(20);
        Assert.True(drop.IsCompletedSuccessfully);
        Assert.Same(GetCellOfItem(0), ListCells[0]);
    }

    [Fact]
    public void Held_item_shows_its_info_until_it_is_released()
    {
        // from now on, each item has a panel with information about it
        var panelTemplate = new PooledTemplate<ItemInfoView>("info", static parent => parent.AddChild("info").Add<ItemInfoView>());
        inventoryDrawer.SetInfoItemPrefab(panelTemplate);

        // the panel must appear while the pointer holds the item
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentre(GetCellOfItem(0))));
        StepWorld(2);
        Assert.True(FindInfoPanel() is { isActive: true });

        // the panel must disappear when the pointer releases the item
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, GetCentre(GetCellOfItem(0))));
        StepWorld(2);
        Assert.Null(FindInfoPanel());

        ItemInfoView? FindInfoPanel() => GetCellOfItem(0).Object.GetInBranch<ItemInfoView>();
    }

    [Theory]
    [InlineData(60, 250, true)] // mainly upwards
    [InlineData(250, 60, false)] // mainly to the right
    [InlineData(0, 30, false)] // upwards, but too short
    public void Only_a_vertical_drag_takes_an_item_out_of_a_scrollable_list(float distanceRight, float distanceUp, bool shouldTake)
    {
        FillListUntilItScrolls();
        var start = GetCentre(GetCellOfItem(0));
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, start));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, start + new Vector2(distanceRight, distanceUp)));
        StepWorld(2);

        // while the player drags an item, the list must be locked, so that it doesn't scroll at the same time
        var list = inventoryDrawer.uiItemList.optionalItemScrollView;
        Assert.Equal(shouldTake, GetCellOfItem(0).draggableItem!.isDragging);
        Assert.Equal(shouldTake, list.isLocked);

        // when the pointer is released, the list must be able to scroll again
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, start));
        StepWorld();
        Assert.False(list.isLocked);
    }

    void FillListUntilItScrolls()
    {
        AddItemsToInventory(count: 17);
        inventoryDrawer.ResetItems();
        StepWorld(30);
    }

    [Theory]
    [InlineData(6, 0, true)]
    [InlineData(-50, 0, false)]
    [InlineData(0, 30, false)]
    public void Tap_with_a_slight_movement_still_puts_an_item_into_a_slot(float distanceRight, float distanceUp, bool isTap)
    {
        FillListUntilItScrolls();
        AddTapHandler(findSlot: () => leftSlot);
        DragTo(GetCellOfItem(1), GetCentre(GetCellOfItem(1)) + new Vector2(distanceRight, distanceUp));
        Assert.Equal(isTap, leftSlot.IsOccupied());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Double_tap_uses_two_items_only_if_they_can_be_taken_back(bool canTakeOut)
    {
        // gives two items the same price, so that they form a stack, and lie at the same place
        inventory.itemsData[0].price = inventory.itemsData[1].price;
        inventoryDrawer.ResetItems();

        // if the player can't take items out of the slots again, the second tap of a double tap must be ignored
        var tapHandler = AddTapHandler(findSlot: () => leftSlot.IsFree ? leftSlot : rightSlot);
        tapHandler.acceptsDoubleTaps = canTakeOut;
        StepWorld(30);

        var positionOfStack = GetCentre(GetCellOfItem(0));
        Tap(positionOfStack);
        StepWorld(10);
        Tap(positionOfStack);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal(canTakeOut, rightSlot.IsOccupied());
    }

    [Fact]
    public void Item_that_the_building_cannot_use_cannot_be_dragged_into_a_slot()
    {
        // this item is broken, and the drawer's settings only accept undamaged items
        DragTo(GetCellOfItem(2), leftSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.Empty(events);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Slot_refuses_other_items_while_it_checks_a_dropped_item(bool isAccepted)
    {
        // the slot doesn't yet answer whether it accepts item 0
        pendingSlotAnswer = new();
        leftSlot.canExchange = true;
        DragTo(GetCellOfItem(0), leftSlot);

        // item 1 must return to the list, although this slot normally exchanges its item for a dropped one
        DragTo(GetCellOfItem(1), leftSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.Equal("item 1 in list", Assert.Single(events));

        // the list is filled again before the slot answers
        inventoryDrawer.LastFill!();
        pendingSlotAnswer.SetResult(isAccepted);
        StepWorld(20);
        var expectedEvent = isAccepted ? "item 0 in left slot" : "item 0 in list";
        Assert.Equal(expectedEvent, events[^1]);
        Assert.Equal(isAccepted, leftSlot.IsOccupied());

        // there must still be one cell for each of the three items
        Assert.Equal(3, inventoryDrawer.uiItemList.GetItemCells().Count);
    }

    [Fact]
    public void Item_returns_to_the_list_if_the_slot_check_throws_an_exception()
    {
        // the slot doesn't yet answer whether it accepts the item
        pendingSlotAnswer = new();
        DragTo(GetCellOfItem(0), leftSlot);

        // the check fails, so the item must return to the list
        pendingSlotAnswer.SetException(new InvalidOperationException("on purpose"));
        StepWorld(20);
        Assert.False(leftSlot.IsOccupied());
        Assert.Equal("item 0 in list", events.Single());
    }

    [Fact]
    public void An_item_stays_in_its_slot_while_the_inventory_is_full()
    {
        DragTo(GetCellOfItem(0), leftSlot);

        // the inventory has no space for another item
        inventory.itemsLimitCount = inventory.itemsData.Count;

        // tries to drag the item out of the slot, which must only open a popup
        DragTo(GetCellOfItem(0), outsideSlots);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal("IN_INVENTORY_IS_FULL", events[^1]);
    }

    [Fact]
    public void Slot_that_allows_exchange_replaces_its_item_with_a_dropped_one()
    {
        leftSlot.canExchange = true;
        leftSlot.SetExtraCallbacks(callbackOnItemChangeSlot: null, callbackOnItemRemovedSlot: RecordRemovedItem);

        // item 0 must leave the slot before item 1 takes its place
        DragTo(GetCellOfItem(0), leftSlot);
        DragTo(GetCellOfItem(1), leftSlot);
        Assert.Equal("1", GetIdOfItemIn(leftSlot));
        Assert.Equal(["item 0 in left slot", "item 0 removed", "item 1 in left slot"], events);

        // the replaced item must appear again when the list is filled the next time
        inventoryDrawer.LastFill!();
        StepWorld();
        Assert.NotNull(GetCellOfItem(0));

        void RecordRemovedItem(SlotDropItem slot) => events.Add($"item {GetIdOfItemIn(slot)} removed");
    }

    [Fact]
    public void Slot_shows_the_item_that_the_server_reports()
    {
        var item = CreateItem("9");
        leftSlot.UpdateItemCell(item);
        var cell = leftSlot.GetItemCell();

        // the next response contains the same item, so the slot keeps its cell
        leftSlot.UpdateItemCell(item.Copy());
        Assert.Same(cell, leftSlot.GetItemCell());

        // the player can drag the item out of the slot
        StepWorld();
        DragTo(cell!, outsideSlots);
        Assert.False(leftSlot.IsOccupied());

        // an item without an id stands for an empty slot
        leftSlot.UpdateItemCell(item);
        leftSlot.UpdateItemCell(new RuntimeItemData());
        Assert.False(leftSlot.IsOccupied());
        Assert.Null(leftSlot.GetItemCell());
    }

    [Fact]
    public void Open_inventory_drawer_updates_when_the_server_changes_the_inventory()
    {
        DragTo(GetCellOfItem(0), leftSlot);

        // of the three items, the server keeps only item 1, and it adds a new one
        List<RuntimeItemData> itemsFromServer = [inventory.itemsData[1].Copy(), CreateItem("won")];
        inventory.UpdateValues(new() { itemsLimitCount = 9, itemsData = itemsFromServer });
        EventManager.Instance.DispatchEvent(new OnPlayerDataChanged());

        // the drawer must show exactly these two items
        var shownItems = inventoryDrawer.uiItemList.Cells.Select(static cell => cell.runtimeItemData!);
        Assert.Equal(inventory.itemsData, shownItems);

        // item 0 must stay in its slot, although the inventory doesn't contain it any more
        Assert.Equal("0", GetIdOfItemIn(leftSlot));
    }

    /// <param name="isInListAtFirst">True if the list still shows the item until it is filled again.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Item_in_a_slot_is_not_also_shown_in_the_list(bool isInListAtFirst)
    {
        // item 0 gets another cell, which lies in the slot
        var item = inventory.itemsData[0];
        var cellInSlot = inventoryDrawer.CreateSlottedItemCell(item, leftSlot, startDrag: null, removeItemCellFromInventory: !isInListAtFirst);

        // when the list is filled again, this cell must stay in the slot, and the list must show only the other items
        inventoryDrawer.LastFill!();
        StepWorld();
        Assert.Equal(cellInSlot, leftSlot.GetItemCell());
        Assert.False(cellInSlot.IsDestroyed);
        Assert.DoesNotContain(ListCells, cell => cell.runtimeItemData!.playerItemId == item.playerItemId);

        // so each of the three items must have a single cell, in the slot or in the list
        var allCells = inventoryDrawer.uiItemList.GetItemCells();
        Assert.Equal(3, allCells.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Floating_text_confirms_a_tapped_item_only_after_the_slot_accepts_it(bool isAccepted)
    {
        // the player taps an item, but the slot doesn't yet answer whether it accepts the item
        AddTapHandler(findSlot: () => leftSlot);
        pendingSlotAnswer = new();
        Tap(GetCentre(GetCellOfItem(1)));
        Assert.Empty(FindFloatingTexts());

        // the slot answers
        pendingSlotAnswer.SetResult(isAccepted);
        StepWorld(2);
        if (isAccepted)
        {
            // the text must appear over the slot, where the item's cell is now, and not over the next card in the list
            var text = Assert.Single(FindFloatingTexts());
            Assert.True(leftSlot.Rect.WorldBounds.Contains(GetCentre(text)));
        }
        else
            Assert.Empty(FindFloatingTexts());

        List<TextualFeedbackFX> FindFloatingTexts() => inventoryDrawer.draggingParent.GetAllInBranch<TextualFeedbackFX>();
    }

    [Fact]
    public void A_further_slot_is_offered_when_all_are_taken()
    {
        // a further slot can be rented by watching an ad
        GameData.AdsState.hasRewardedAdAvailable = true;
        var rentableSlot = Screen.AddRentableSlot(adLocation: "Kit~Slot");
        var offerPopup = OfferAdSlot.Build(Screen, rentableSlot);
        rentableSlot.ShowSlot(true);

        // only the left slot can be used; when it is taken, a tap on an item opens the popup with the offer
        var tapHandler = AddTapHandler(findSlot: () => leftSlot.IsFree ? leftSlot : null);
        tapHandler.offerPopup = offerPopup;
        StepWorld(30);

        // the first item must go into the slot
        Tap(GetCentre(GetCellOfItem(0)));
        Assert.True(leftSlot.IsOccupied());
        Assert.False(IsOfferOpen());

        // waits until the list has closed the gap that the item has left
        StepWorld(40);

        // the second item finds no free slot, so the offer must open
        Tap(GetCentre(GetCellOfItem(1)));
        Assert.True(IsOfferOpen());

        bool IsOfferOpen() => offerPopup.groupTransition.hasEntered;
    }

    [Fact]
    public void Tapping_an_empty_slot_opens_or_highlights_the_inventory_drawer()
    {
        leftSlot.onClick.Add(inventoryDrawer.OpenOrHighlight);
        inventoryDrawer.Close();
        StepWorld(30);

        // the first tap opens the drawer, without changing the size of its list
        var list = inventoryDrawer.uiItemList.Object;
        var normalScale = Vector3.One;
        Tap(GetCentre(leftSlot));
        Assert.True(inventoryDrawer.IsOpen());
        Assert.Equal(normalScale, list.LocalScale);
        StepWorld(30);

        // the second tap highlights the list, which changes its size for a moment
        Tap(GetCentre(leftSlot));
        Assert.True(inventoryDrawer.IsOpen());
        Assert.NotEqual(normalScale, list.LocalScale);
        StepWorld(30);
        Assert.Equal(normalScale, list.LocalScale);
    }
}
