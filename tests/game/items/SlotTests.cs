namespace Tests.Game.Items;

/// <summary>Tests dragging items between a list and the two slots above it.</summary>
public sealed class SlotTests : UiTest
{
    /// <summary>A point between the slots and the list. An item that is dropped there returns to the list.</summary>
    static readonly Vector2 emptySpace = new(640, 400);

    readonly PlayerInventoryData inventory;
    readonly NewInventory inventoryDrawer;
    readonly SlotDropItem leftSlot, rightSlot;

    /// <summary>
    /// What has happened, in order: "0 in 1" if the item with the id 0 was put into slot 1,
    /// "0 back" if it returned to the list, and the names of opened popups.
    /// </summary>
    readonly List<string> events = [];

    /// <summary>Decides whether the slots accept an item. If it is null, they accept every item at once.</summary>
    TaskCompletionSource<bool>? pendingSlotAnswer;

    /// <summary>Creates two slots and an open drawer with three items. The last item is broken, so the slots don't accept it.</summary>
    public SlotTests()
    {
        inventory = GameData.Inventory;
        inventory.itemsLimitCount = 4;
        AddItemsToInventory(count: 3);
        inventory.itemsData[2].state = ItemState.BROKEN;

        // an item is moved to this layer while it is dragged, so that it appears above the drawer and the slots
        var draggingLayer = Screen.AddChild("above").FillParent();
        var sorterSettings = new SorterItemsSettings { possibleItemStates = ItemStateFlag.NORMAL };
        inventoryDrawer = NewInventory.Build(Screen, draggingLayer, sorterSettings,
            cellTemplate: ItemListFactory.DraggableCellWithDetailsTemplate);

        // records what happens
        inventoryDrawer.OnItemDropSlotEvent += (slot, cell) => events.Add($"{cell.runtimeItemData!.playerItemId} in {slot.slotNumber}");
        inventoryDrawer.OnItemDropInventoryEvent += cell => events.Add($"{cell.runtimeItemData!.playerItemId} back");
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => events.Add(open.targetPopup));

        leftSlot = AddSlot(slotNumber: 1, x: -200);
        rightSlot = AddSlot(slotNumber: 2, x: 200);
        draggingLayer.SetAsLastSibling();
        StepWorld();
        inventoryDrawer.Open();
        StepWorld(30);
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

    /// <summary>Lets a tap on an item put it into the slot that the function returns.</summary>
    ItemToSlotByClick AddTapHandler(Func<SlotDropItem?> getEmptySlot) => ItemToSlotByClick.Build(Screen, inventoryDrawer, getEmptySlot);

    ItemCell GetCell(int itemIndex) => inventoryDrawer.uiItemList.GetItemCellByItem(inventory.itemsData[itemIndex])!;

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
        DragTo(GetCell(0), leftSlot);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal(GetCell(0), leftSlot.GetItemCell());
        Assert.False(GetCell(0).itemUI!.itemInfoButton!.IsActiveInHierarchy, "an item in a slot has no details button");

        // from the left slot to the right one
        DragTo(GetCell(0), rightSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.True(rightSlot.IsOccupied());

        // from the right slot back to the list
        DragTo(GetCell(0), emptySpace);
        Assert.False(rightSlot.IsOccupied());
        Assert.Null(GetCell(0).draggableItem!.currentSlot);
        Assert.True(GetCell(0).itemUI!.itemInfoButton!.IsActiveInHierarchy);
        Assert.Equal(["0 in 1", "0 in 2", "0 back"], events);
        Assert.True(GetCentre(GetCell(0)).X < GetCentre(GetCell(1)).X, "the item has its old place in the list");
    }

    [Fact]
    public void Inventory_drawer_stays_on_screen_when_the_window_size_changes()
    {
        inventoryDrawer.Close();
        StepWorld(30);
        inventoryDrawer.Open();

        // the size changes while the drawer is still moving up
        StepWorld(3);
        World.Ui.ScreenSizeInPixels = new(960, 720);
        StepWorld(60);

        var panel = inventoryDrawer.uiBasePage!.Rect.WorldBounds;
        var button = inventoryDrawer.invetoryButton!.Rect.WorldBounds;
        Assert.True(panel.Min.Y >= -1 && panel.Max.X <= 960, $"the drawer lies at {panel}");
        Assert.True(panel.Contains(button.Centre), $"its button lies at {button}");
    }

    [Fact]
    public void Equal_items_are_stacked_and_return_to_their_old_position()
    {
        inventory.itemsLimitCount = 9;
        AddItemsToInventory(count: 4);

        // gives the items 3, 4 and 5 the same price, so that they are equal and form a stack; only the first one must have a card
        var commonPrice = inventory.itemsData[5].price;
        inventory.itemsData[3].price = commonPrice;
        inventory.itemsData[4].price = commonPrice;
        inventoryDrawer.FillList();
        StepWorld(3);
        Assert.Equal(3, GetCell(3).StackSize);
        Assert.Null(GetCell(4).itemUI);
        Assert.Null(GetCell(5).itemUI);
        Assert.Equal(GetCentre(GetCell(3)), GetCentre(GetCell(5)));

        // the last item of the stack lies at the same place as the first one, so the first one is dragged
        DragTo(GetCell(5), leftSlot);
        Assert.Equal(GetCell(3), leftSlot.GetItemCell());
        Assert.Equal(1, GetCell(3).StackSize);
        Assert.Equal(2, GetCell(4).StackSize);

        // items must return to their old positions even if the list was filled again in the meantime; the rejected item 2 is the last one
        DragTo(GetCell(0), rightSlot);
        inventoryDrawer.FillList();
        StepWorld(3);
        DragTo(GetCell(3), emptySpace);
        DragTo(GetCell(0), emptySpace);
        var shownItemIds = inventoryDrawer.uiItemList.optionalItemScrollView.myItems.Select(static cell => cell.runtimeItemData!.playerItemId);
        Assert.Equal(["0", "1", "3", "4", "5", "6", "2"], shownItemIds);
        Assert.Equal(3, GetCell(3).StackSize);
        Assert.Null(GetCell(4).itemUI);

        // Fills the list again while the slot still checks an item. When the slot refuses the item, it must return to its place.
        pendingSlotAnswer = new();
        var validation = leftSlot.ValidateDrop(GetCell(0));
        inventoryDrawer.FillList();
        StepWorld(3);
        pendingSlotAnswer.SetResult(false);
        StepWorld(20);
        Assert.True(validation.IsCompletedSuccessfully);
        Assert.Same(GetCell(0), inventoryDrawer.uiItemList.optionalItemScrollView.myItems[0]);
    }

    [Fact]
    public void Held_item_shows_its_info_until_it_is_released()
    {
        // the cells already exist when the template of the information panel is set; they must use it, too
        inventoryDrawer.SetInfoItemPrefab(new("info", static parent => parent.AddChild("info").Add<ItemInfoView>()));
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentre(GetCell(0))));
        StepWorld(2);
        Assert.True(GetCell(0).Object.GetInBranch<ItemInfoView>() is { isActive: true });

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, GetCentre(GetCell(0))));
        StepWorld(2);
        Assert.Null(GetCell(0).Object.GetInBranch<ItemInfoView>());
    }

    [Theory]
    // a vertical movement that is too short
    [InlineData(0, 30, false)]
    // a long movement, first mainly upwards, then mainly to the right
    [InlineData(60, 250, true)]
    [InlineData(250, 60, false)]
    public void Only_a_vertical_drag_takes_an_item_out_of_a_scrollable_list(float distanceRight, float distanceUp, bool shouldTake)
    {
        FillListUntilItScrolls();
        var start = GetCentre(GetCell(0));
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, start));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, start + new Vector2(distanceRight, distanceUp)));
        StepWorld(2);

        // while an item is dragged, the list must not scroll
        var list = inventoryDrawer.uiItemList.optionalItemScrollView!;
        Assert.Equal(shouldTake, GetCell(0).draggableItem!.isDragging);
        Assert.Equal(shouldTake, list.isLocked);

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
    // longer movements don't count as a tap
    [InlineData(-50, 0, false)]
    [InlineData(0, 30, false)]
    public void Tap_with_a_slight_movement_still_puts_an_item_into_a_slot(float distanceRight, float distanceUp, bool isTap)
    {
        FillListUntilItScrolls();
        AddTapHandler(() => leftSlot);
        DragTo(GetCell(1), GetCentre(GetCell(1)) + new Vector2(distanceRight, distanceUp));
        Assert.Equal(isTap, leftSlot.IsOccupied());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Double_tap_uses_two_items_only_if_they_can_be_taken_back(bool canTakeOut)
    {
        // the first two items are equal and form a stack, so the second tap at the same place hits the second item
        inventory.itemsData[0].price = inventory.itemsData[1].price;
        inventoryDrawer.ResetItems();
        var tapHandler = AddTapHandler(() => leftSlot.IsFree ? leftSlot : rightSlot);
        tapHandler.acceptsDoubleTaps = canTakeOut;
        StepWorld(30);

        // the first tap must always count, and the second one only if the player can take the items out again
        var position = GetCentre(GetCell(0));
        Tap(position);
        StepWorld(10);
        Tap(position);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal(canTakeOut, rightSlot.IsOccupied());
    }

    [Fact]
    public void Item_that_the_building_cannot_use_cannot_be_dragged_into_a_slot()
    {
        // this item is broken, and the drawer's settings only accept undamaged items
        DragTo(GetCell(2), leftSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.Empty(events);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Slot_refuses_other_items_while_it_checks_a_dropped_item(bool isAccepted)
    {
        leftSlot.canExchange = true;
        pendingSlotAnswer = new();

        // drops a second item while the slot still checks the first; the second one must return to the list
        DragTo(GetCell(0), leftSlot);
        DragTo(GetCell(1), leftSlot);
        Assert.False(leftSlot.IsOccupied());
        Assert.Equal("1 back", Assert.Single(events));

        // the first item must keep its cell although the list is filled again during the check
        inventoryDrawer.RefillList!();
        pendingSlotAnswer.SetResult(isAccepted);
        StepWorld(20);
        Assert.Equal(isAccepted, leftSlot.IsOccupied());
        Assert.Equal(isAccepted ? "0 in 1" : "0 back", events[^1]);
        Assert.Equal(3, inventoryDrawer.uiItemList.GetItemCells().Count);
    }

    [Fact]
    public void Item_returns_to_the_list_if_the_slot_check_throws_an_exception()
    {
        pendingSlotAnswer = new();
        DragTo(GetCell(0), leftSlot);
        pendingSlotAnswer.SetException(new InvalidOperationException("on purpose"));
        StepWorld(20);
        Assert.False(leftSlot.IsOccupied());
        Assert.Equal("0 back", events.Single());
    }

    [Fact]
    public void An_item_stays_in_its_slot_while_the_inventory_is_full()
    {
        DragTo(GetCell(0), leftSlot);

        // the inventory already has three items
        inventory.itemsLimitCount = 3;
        DragTo(GetCell(0), emptySpace);
        Assert.True(leftSlot.IsOccupied());
        Assert.Equal("IN_INVENTORY_IS_FULL", events[^1]);
    }

    [Fact]
    public void Slot_that_allows_exchange_replaces_its_item_with_a_dropped_one()
    {
        leftSlot.canExchange = true;
        leftSlot.SetExtraCallbacks(callbackOnItemChangeSlot: null,
            callbackOnItemRemovedSlot: slot => events.Add($"out {slot.GetItemCell()!.runtimeItemData!.playerItemId}"));

        // item 0 must leave the slot before item 1 takes its place
        DragTo(GetCell(0), leftSlot);
        DragTo(GetCell(1), leftSlot);
        Assert.Equal("1", leftSlot.GetItemCell()!.runtimeItemData!.playerItemId);
        Assert.Equal(["0 in 1", "out 0", "1 in 1"], events);

        // the replaced item has a cell in the list again
        inventoryDrawer.RefillList!();
        StepWorld();
        Assert.NotNull(GetCell(0));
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
        DragTo(cell!, emptySpace);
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
        DragTo(GetCell(0), leftSlot);

        // the server removes two items and adds one; the first item is still in the slot, although the inventory doesn't contain it any more
        inventory.UpdateValues(new() { itemsLimitCount = 9, itemsData = [inventory.itemsData[1].Copy(), CreateItem("won")] });
        EventManager.Instance.DispatchEvent(new OnPlayerDataChanged());
        Assert.Equal(inventory.itemsData, inventoryDrawer.uiItemList.Cells.Select(static cell => cell.runtimeItemData!));
        Assert.Equal("0", leftSlot.GetItemCell()!.runtimeItemData!.playerItemId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Item_in_a_slot_is_not_also_shown_in_the_list(bool leavesList)
    {
        var cell = inventoryDrawer.CreateSlottedItemCell(inventory.itemsData[0], leftSlot, startDrag: null, removeItemCellFromInventory: leavesList);
        inventoryDrawer.RefillList!();
        StepWorld();
        Assert.Equal(cell, leftSlot.GetItemCell());
        Assert.False(cell.IsDestroyed);
        Assert.Equal(3, inventoryDrawer.uiItemList.GetItemCells().Count);
        Assert.DoesNotContain(inventoryDrawer.uiItemList.optionalItemScrollView.myItems, itemCell => itemCell.runtimeItemData!.playerItemId == "0");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Floating_text_confirms_a_tapped_item_only_after_the_slot_accepts_it(bool isAccepted)
    {
        AddTapHandler(() => leftSlot);

        // no text may appear while the slot still checks the item
        pendingSlotAnswer = new();
        var tappedPosition = GetCentre(GetCell(1));
        Tap(tappedPosition);
        Assert.Empty(FindFloatingTexts());

        // a text must appear if the slot accepts the item, and none if it refuses the item
        pendingSlotAnswer.SetResult(isAccepted);
        StepWorld(2);
        if (isAccepted)
        {
            // the text appears where the player has tapped
            var text = Assert.Single(FindFloatingTexts());
            Assert.InRange(Vector2.Distance(GetCentre(text), tappedPosition), 0, 10);
        }
        else
            Assert.Empty(FindFloatingTexts());

        List<TextualFeedbackFX> FindFloatingTexts() => inventoryDrawer.draggingParent.GetAllInBranch<TextualFeedbackFX>();
    }

    [Fact]
    public void A_further_slot_is_offered_when_all_are_taken()
    {
        // the player rents the further slot by watching an ad
        GameData.AdsState.hasRewardedAdAvailable = true;
        var offer = OfferAdSlot.Build(Screen, Screen.AddRentableSlot("Kit~Slot"));
        offer.rentSlot.ShowSlot(true);

        // a tapped item goes into the left slot; if this slot is taken, there is no other one, and the offer opens
        var tapHandler = AddTapHandler(() => leftSlot.IsFree ? leftSlot : null);
        tapHandler.offerPopup = offer;
        StepWorld(30);

        // the first item must go into the slot
        Tap(GetCentre(GetCell(0)));
        Assert.True(leftSlot.IsOccupied());
        Assert.False(offer.groupTransition.hasEntered);

        // waits until the list has closed the gap that the item has left
        StepWorld(40);

        // the second item finds no free slot, so the offer must open
        Tap(GetCentre(GetCell(1)));
        Assert.True(offer.groupTransition.hasEntered);
    }

    [Fact]
    public void Tapping_an_empty_slot_opens_or_highlights_the_inventory_drawer()
    {
        leftSlot.onClick.Add(inventoryDrawer.OpenOrHighlight);
        inventoryDrawer.Close();
        StepWorld(30);

        // the first tap opens the drawer
        var list = inventoryDrawer.uiItemList.Object;
        Tap(GetCentre(leftSlot));
        Assert.True(inventoryDrawer.IsOpen());
        Assert.Equal(Vector3.One, list.LocalScale);
        StepWorld(30);

        // the second tap highlights the list, which changes its size for a moment
        Tap(GetCentre(leftSlot));
        Assert.True(inventoryDrawer.IsOpen());
        Assert.NotEqual(Vector3.One, list.LocalScale);
        StepWorld(30);
        Assert.Equal(Vector3.One, list.LocalScale);
    }
}
