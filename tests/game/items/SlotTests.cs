namespace Tests.Game.Items;

/// <summary>Tests dragging items between a list and the two slots above it.</summary>
public sealed class SlotTests : UiTest
{
    readonly PlayerInventoryData inventory;
    readonly NewInventory drawer;
    readonly SlotDropItem left, right;
    readonly List<string> events = [];
    TaskCompletionSource<bool>? answer;

    public SlotTests()
    {
        inventory = DataContainers.Get<RuntimePlayerInventoryScriptable>().Data;
        inventory.itemsLimitCount = 4;
        for (var number = 0; number < 3; number++)
            inventory.itemsData.Add(
                new RuntimeItemData { playerItemId = $"{number}", price = number, state = ItemState.NORMAL, appraisalStatus = AppraisalStatus.UNAPPRAISABLE });
        inventory.itemsData[2].state = ItemState.BROKEN;
        var above = Screen.Child("above").FillParent();
        drawer = NewInventory.Build(Screen, above, new SorterItemsSettings { possibleItemStates = ItemStateFlag.NORMAL });
        drawer.OnItemDropSlotEvent += (slot, cell) => events.Add($"{cell.runtimeItemData!.playerItemId} in {slot.slotNumber}");
        drawer.OnItemDropInventoryEvent += cell => events.Add($"{cell.runtimeItemData!.playerItemId} back");
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => events.Add(open.targetPopup));
        (left, right) = (Slot(1, -200), Slot(2, 200));
        above.SetAsLastSibling();
        Step();
        drawer.Open();
        Step(30);
    }

    SlotDropItem Slot(int slotNumber, float x)
    {
        var slot = Screen.ItemSlot(drawer.draggingParent, drawer.uiItemList.optionalItemScrollView, $"slot{slotNumber}");
        slot.Rect.PlaceAt(new(0.5f), ItemCardFactory.CellSize, new(x, 150));
        slot.InitializeSlot(slotNumber, async (_, _) => answer is null || await answer.Task, canDragBack: true);
        return slot;
    }

    ItemCell Cell(int itemIndex) => drawer.uiItemList.GetItemCellByItem(inventory.itemsData[itemIndex])!;

    static Vector2 Place(Component component) => component.Rect.WorldBounds.Centre;

    void Move(Component item, Component target) => Move(item, Place(target));

    void Move(Component item, Vector2 position)
    {
        Drag(Place(item), position);
        Step(15);
    }

    [Fact]
    public void Items_go_into_slots_from_slot_to_slot_and_back()
    {
        Move(Cell(0), left);
        Assert.Equal((true, Cell(0)), (left.IsOccupied(), left.GetItemCell()));
        Move(Cell(0), right);
        Assert.Equal((false, true), (left.IsOccupied(), right.IsOccupied()));
        Move(Cell(0), new Vector2(640, 400));
        Assert.Equal((false, null), (right.IsOccupied(), Cell(0).draggableItem!.currentSlot));
        Assert.Equal(["0 in 1", "0 in 2", "0 back"], events);
        Assert.True(Place(Cell(0)).X < Place(Cell(1)).X, "the item has its old place in the list");
    }

    [Fact]
    public void A_window_that_changes_its_size_while_the_drawer_slides_takes_it_along()
    {
        drawer.Close();
        Step(30);
        drawer.Open();
        Step(3);
        World.Ui.ScreenSize = new(960, 720);
        Step(60);
        var (panel, button) = (drawer.uiBasePage!.Rect.WorldBounds, drawer.invetoryButton!.Rect.WorldBounds);
        Assert.True(panel.Min.Y >= -1 && panel.Max.X <= 960, $"the drawer lies at {panel}");
        Assert.True(panel.Contains(button.Centre), $"its button lies at {button}");
    }

    [Fact]
    public void Equal_finds_share_a_place_and_each_comes_back_to_the_one_it_had()
    {
        inventory.itemsLimitCount = 9;
        for (var number = 3; number < 7; number++)
            inventory.itemsData.Add(new RuntimeItemData
            {
                playerItemId = $"{number}",
                price = Math.Max(number, 5),
                state = ItemState.NORMAL,
                appraisalStatus = AppraisalStatus.UNAPPRAISABLE,
            });
        drawer.FillList();
        Step(3);
        Assert.Equal((3, null, null), (Cell(3).StackSize, Cell(4).itemUI, Cell(5).itemUI));
        Assert.Equal(Place(Cell(3)), Place(Cell(5)));

        // drags the last item of a pile of equal items; the first one must move
        Move(Cell(5), left);
        Assert.Equal((Cell(3), 1, 2), (left.GetItemCell(), Cell(3).StackSize, Cell(4).StackSize));
        Move(Cell(0), right);
        drawer.FillList();
        Step(3);
        Move(Cell(3), new Vector2(640, 400));
        Move(Cell(0), new Vector2(640, 400));
        Assert.Equal(["0", "1", "3", "4", "5", "6", "2"],
            drawer.uiItemList.optionalItemScrollView.myItems.Select(static cell => cell.runtimeItemData!.playerItemId));
        Assert.Equal((3, null), (Cell(3).StackSize, Cell(4).itemUI));

        // Fills the list again while the slot still checks an item. When the slot refuses the item, it must return to its place.
        answer = new();
        var validation = left.ValidateDrop(Cell(0));
        drawer.FillList();
        Step(3);
        answer.SetResult(false);
        Step(20);
        Assert.True(validation.IsCompletedSuccessfully);
        Assert.Same(Cell(0), drawer.uiItemList.optionalItemScrollView.myItems[0]);
    }

    [Fact]
    public void An_item_tells_what_would_become_of_it_while_it_is_held()
    {
        // sets the hint for dragged items after the list has created its cells, which must still show it
        drawer.SetInfoItemPrefab(new("info", static parent => parent.Child("info").Add<ItemInfoView>()));
        World.Input.Add(new InputEvent(InputKind.PointerDown, Place(Cell(0))));
        Step(2);
        Assert.True(Cell(0).Object.GetInBranch<ItemInfoView>() is { isActive: true });
        World.Input.Add(new InputEvent(InputKind.PointerUp, Place(Cell(0))));
        Step(2);
        Assert.Null(Cell(0).Object.GetInBranch<ItemInfoView>());
    }

    [Theory]
    [InlineData(0, 30, false)]
    [InlineData(60, 250, true)]
    [InlineData(250, 60, false)]
    public void Only_an_upright_movement_takes_an_item_out_of_a_list_that_scrolls(float distanceRight, float distanceUp, bool shouldTake)
    {
        for (var number = 3; number < 20; number++)
            inventory.itemsData.Add(
                new RuntimeItemData { playerItemId = $"{number}", price = number, state = ItemState.NORMAL, appraisalStatus = AppraisalStatus.UNAPPRAISABLE });
        drawer.ResetItems();
        Step(30);
        var start = Place(Cell(0));
        World.Input.Add(new InputEvent(InputKind.PointerDown, start));
        Step();
        World.Input.Add(new InputEvent(InputKind.PointerMove, start + new Vector2(distanceRight, distanceUp)));
        Step(2);
        var list = drawer.uiItemList.optionalItemScrollView!;
        Assert.Equal((shouldTake, shouldTake), (Cell(0).draggableItem!.isDragging, list.isLocked));
        World.Input.Add(new InputEvent(InputKind.PointerUp, start));
        Step();
        Assert.False(list.isLocked);
    }

    [Theory]
    [InlineData(6, 0, true)]
    [InlineData(-50, 0, false)]
    [InlineData(0, 30, false)]
    public void A_trembling_tap_puts_an_item_into_a_slot_and_a_short_swipe_over_a_list_that_scrolls_does_not(float distanceRight, float distanceUp, bool isTap)
    {
        for (var number = 3; number < 20; number++)
            inventory.itemsData.Add(
                new RuntimeItemData { playerItemId = $"{number}", price = number, state = ItemState.NORMAL, appraisalStatus = AppraisalStatus.UNAPPRAISABLE });
        drawer.ResetItems();
        Step(30);
        Screen.Add<ItemToSlotByClick>(control => (control.inventory, control.prefabFeedbackFX) = (drawer, EffectFactory.FloatingText)).Fill(() => left);
        Move(Cell(1), Place(Cell(1)) + new Vector2(distanceRight, distanceUp));
        Assert.Equal(isTap, left.IsOccupied());
    }

    [Fact]
    public void What_the_building_cannot_use_stays_in_the_list()
    {
        Move(Cell(2), left);
        Assert.Equal((false, 0), (left.IsOccupied(), events.Count));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_item_waits_for_the_answer_and_others_are_refused_meanwhile(bool isAccepted)
    {
        left.canExchange = true;
        answer = new();
        Move(Cell(0), left);
        Move(Cell(1), left);
        Assert.Equal((false, "1 back"), (left.IsOccupied(), string.Join(", ", events)));
        drawer.LastFill!();
        answer.SetResult(isAccepted);
        Step(20);
        Assert.Equal((isAccepted, isAccepted ? "0 in 1" : "0 back"), (left.IsOccupied(), events[^1]));
        Assert.Equal(3, drawer.uiItemList.GetItemCells().Count);
    }

    [Fact]
    public void A_failing_answer_sends_the_item_home()
    {
        answer = new();
        Move(Cell(0), left);
        answer.SetException(new InvalidOperationException("on purpose"));
        Step(20);
        Assert.Equal((false, "0 back"), (left.IsOccupied(), events.Single()));
    }

    [Fact]
    public void An_item_stays_in_its_slot_while_the_inventory_is_full()
    {
        Move(Cell(0), left);
        inventory.itemsLimitCount = 3;
        Move(Cell(0), new Vector2(640, 400));
        Assert.True(left.IsOccupied());
        Assert.Equal("IN_INVENTORY_IS_FULL", events[^1]);
    }

    [Fact]
    public void A_slot_that_exchanges_gives_its_item_up_for_another()
    {
        left.canExchange = true;
        left.SetExtraCallbacks(null, slot => events.Add($"out {slot.GetItemCell()!.runtimeItemData!.playerItemId}"));
        Move(Cell(0), left);
        Move(Cell(1), left);
        Assert.Equal("1", left.GetItemCell()!.runtimeItemData!.playerItemId);
        Assert.Equal(["0 in 1", "out 0", "1 in 1"], events);
        drawer.LastFill!();
        Step();
        Assert.NotNull(Cell(0));
    }

    [Fact]
    public void A_slot_follows_the_server()
    {
        var item = new RuntimeItemData { playerItemId = "9", appraisalStatus = AppraisalStatus.UNAPPRAISABLE };
        left.UpdateItemCell(item);
        var cell = left.GetItemCell();
        left.UpdateItemCell(item.Copy());
        Assert.Same(cell, left.GetItemCell());
        Step();
        Move(cell!, new Vector2(640, 400));
        Assert.False(left.IsOccupied());
        left.UpdateItemCell(item);
        left.UpdateItemCell(new RuntimeItemData());
        Assert.Equal((false, null), (left.IsOccupied(), left.GetItemCell()));
    }

    [Fact]
    public void An_open_drawer_holds_what_the_server_says_is_in_the_storage()
    {
        Move(Cell(0), left);
        inventory.UpdateValues(new()
        {
            itemsLimitCount = 9,
            itemsData = [inventory.itemsData[1].Copy(), new() { playerItemId = "won", appraisalStatus = AppraisalStatus.UNAPPRAISABLE }],
        });
        EventManager.Instance.DispatchEvent(new OnPlayerDataChanged());
        Assert.Equal(inventory.itemsData, drawer.uiItemList.Cells.Select(static cell => cell.runtimeItemData!));
        Assert.Equal("0", left.GetItemCell()!.runtimeItemData!.playerItemId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_item_that_the_server_has_in_a_slot_is_not_listed_too(bool leavesList)
    {
        var cell = drawer.CreateSlottedItemCell(inventory.itemsData[0], left, null, leavesList);
        drawer.LastFill!();
        Step();
        Assert.Equal((cell, false), (left.GetItemCell(), cell.IsDestroyed));
        Assert.Equal(3, drawer.uiItemList.GetItemCells().Count);
        Assert.DoesNotContain(drawer.uiItemList.optionalItemScrollView.myItems, itemCell => itemCell.runtimeItemData!.playerItemId == "0");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tapped_item_is_announced_where_it_lay_and_only_once_its_slot_has_taken_it(bool isAccepted)
    {
        var tap = Screen.Add<ItemToSlotByClick>(control => (control.inventory, control.prefabFeedbackFX) = (drawer, EffectFactory.FloatingText));
        tap.Fill(() => left);
        answer = new();
        var position = Place(Cell(1));
        Tap(position);
        Assert.Empty(Words());
        answer.SetResult(isAccepted);
        Step(2);
        if (isAccepted)
            Assert.InRange(Vector2.Distance(Place(Assert.Single(Words())), position), 0, 10);
        else
            Assert.Empty(Words());

        List<TextualFeedbackFX> Words() => drawer.draggingParent.GetAllInBranch<TextualFeedbackFX>();
    }

    [Fact]
    public void A_further_slot_is_offered_when_all_are_taken()
    {
        DataContainers.Get<RuntimeAdsStateScriptable>().Data.hasRewardedAdAvailable = true;
        var offer = OfferAdSlot.Build(Screen, Screen.RentSlot("Kit~Slot"));
        var tap = Screen.Add<ItemToSlotByClick>(control =>
            (control.inventory, control.offerPopup, control.prefabFeedbackFX) = (drawer, offer, EffectFactory.FloatingText));
        tap.Fill(() => left.IsFree ? left : null);
        offer.rentSlot.ShowSlot(true);
        Step(30);
        Tap(Place(Cell(0)));
        Assert.Equal((true, false), (left.IsOccupied(), offer.groupTransition.hasEntered));
        // waits until the list has closed the gap that the item has left
        Step(40);
        Tap(Place(Cell(1)));
        Assert.True(offer.groupTransition.hasEntered);
    }

    [Fact]
    public void A_tap_on_a_free_slot_shows_where_to_choose_from()
    {
        left.onClick.Add(drawer.PointOut);
        drawer.Close();
        Step(30);
        foreach (var isOpen in (bool[])[false, true])
        {
            Tap(Place(left));
            Assert.Equal((true, isOpen), (drawer.IsOpen(), drawer.uiItemList.Object.LocalScale != Vector3.One));
            Step(30);
            Assert.Equal(Vector3.One, drawer.uiItemList.Object.LocalScale);
        }
    }
}
