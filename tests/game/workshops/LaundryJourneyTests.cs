using Tests.Game.City;

namespace Tests.Game.Workshops;

public sealed class LaundryJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Cleaned_item_can_be_collected_and_has_its_full_price()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        var resultView = menu.cleaningCollectItemView;

        // cleans an item, and watches the whole animation that shows it
        var firstItem = CleanFirstItem(menu);
        var firstPrice = HelperCore.CalcPriceItem(firstItem.itemConfig, ItemState.NORMAL, machine.GetItem()!.AppraisalStatus);
        OpenFinishedMachine(machine);
        AssertResultShowsPrice(menu, firstPrice);
        var collectButtonPosition = resultView.collectItemButton.Rect.WorldBounds.Centre;
        CollectCleanedItem(menu, firstItem);

        // cleans another item, and turns it into an authentic one, for which the page must show another price
        var secondItem = CleanFirstItem(menu);
        machine.GetItem()!.appraisalStatus = AppraisalStatus.AUTHENTIC;
        var secondPrice = HelperCore.CalcPriceItem(secondItem.itemConfig, ItemState.NORMAL, AppraisalStatus.AUTHENTIC);

        // skips the animation with a double tap, at the position where the collect button will appear
        OpenFinishedMachine(machine);
        RunUntilShown(resultView.itemRevealView.groupTransition);
        RunSteps(20);
        TapTwice(collectButtonPosition);

        // the double tap must not collect the item, so the page must still show its price
        AssertResultShowsPrice(menu, secondPrice);
        CollectCleanedItem(menu, secondItem);
        LeaveWorkshop();
    }

    [Fact]
    public void In_a_tall_window_the_player_sees_the_machine_into_which_a_tapped_item_goes()
    {
        World.Ui.ScreenSizeInPixels = new(720, 1280);
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        FillAllMachines(menu);

        // at first, the window is too narrow for the last machine
        var place = menu.Machines[^1].Rect.WorldBounds;
        Assert.InRange(place.Min.X, 0, World.Ui.ScreenSizeInPixels.X);
        Assert.InRange(place.Max.X, 0, World.Ui.ScreenSizeInPixels.X);
    }

    /// <summary>Cleans the first item of the list in the first machine, and pays gems for the remaining time. Also checks the price of the cleaning.</summary>
    RuntimeItemData CleanFirstItem(CleaningController menu)
    {
        var coinsBefore = Player.playerWallet.Coins;
        var item = PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        Assert.Equal(menu.GetPriceToCleaningItem(item), coinsBefore - Player.playerWallet.Coins);
        FinishForGems(menu.Machines[0]);
        return item;
    }

    /// <summary>Waits until the page with the cleaned item is open, and checks the price that it shows.</summary>
    void AssertResultShowsPrice(CleaningController menu, int price)
    {
        var resultView = menu.cleaningCollectItemView;
        RunUntil(() => resultView.page.isPageEnabled);
        RunSeconds(2.5f); // until the price has been counted up
        Assert.Equal(price, resultView.cleanItemPriceTextItem.currentValue);
        Assert.EndsWith(HelperConvertAndFormat.FormatNumber(price), resultView.itemCard.txtPrice!.Content);
    }

    /// <summary>Collects the cleaned item from the first machine. It must be clean, and have the usual price of its kind.</summary>
    void CollectCleanedItem(CleaningController menu, RuntimeItemData item)
    {
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntilMachineIsFree(menu.Machines[0]);
        var collectedItem = StoredItems.Single(ownItem => ownItem.playerItemId == item.playerItemId);
        Assert.Equal(ItemState.NORMAL, collectedItem.state);

        // the price comes from the server, where the item hasn't been appraised
        Assert.Equal(item.Definition.price, collectedItem.price);
        RunSteps(20);
        AssertNoLoadingScreenAppears();
    }

    /// <summary>Checks for 1.5 seconds that no loading screen blocks taps. The game loads the collections in the background during this time.</summary>
    void AssertNoLoadingScreenAppears()
    {
        for (var steps = 0; steps < 90; steps++)
        {
            Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
            StepWorld();
        }
    }

    [Fact]
    public void Another_tap_while_a_machine_opens_shows_the_cleaned_item_at_once()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        var cleanedItemView = menu.cleaningCollectItemView.itemRevealView.groupTransition;
        PutFirstItemIntoMachine(menu.inventory, machine);
        FinishForGems(machine);
        var readyButtonPosition = new Vector3(machine.readyButton.Rect.WorldBounds.Centre, 0);

        // the first tap begins to open the machine
        TapAndWait(steps: 12);
        Assert.False(cleanedItemView.hasEntered);

        // the second tap follows so soon that it only makes the first one a double tap, so it must have no effect
        TapAndWait(steps: 40);
        Assert.False(cleanedItemView.hasEntered);

        // the third tap must show the item at once, although the machine is still opening
        TapAndWait(steps: 6);
        Assert.True(cleanedItemView.hasEntered);

        void TapAndWait(int steps)
        {
            World.Tap(readyButtonPosition);
            RunSteps(steps);
        }
    }

    [Fact]
    public void Cancelled_drag_does_not_put_the_item_into_the_machine()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var itemCountBefore = StoredItems.Count;
        var coinsBefore = Player.playerWallet.Coins;

        // the operating system can cancel all touches
        AssertDragHasNoEffect(cancelDrag: World.Input.CancelTouchesAndKeys);

        // the player can press Escape before lifting the finger
        AssertDragHasNoEffect(cancelDrag: () => Press(Key.Escape, stepsAfterwards: 2));

        void AssertDragHasNoEffect(Action cancelDrag)
        {
            var itemPosition = GetItemCells(menu.inventory)[0].Rect.WorldBounds.Centre;
            var machinePosition = menu.Machines[0].slotDropItem.Rect.WorldBounds.Centre;
            Drag(itemPosition, machinePosition - itemPosition, beforeRelease: cancelDrag);

            // after a while, the player must still have the item, and must not have paid for the cleaning
            RunSeconds(2.5f);
            Assert.Equal(itemCountBefore, StoredItems.Count);
            Assert.Equal(coinsBefore, Player.playerWallet.Coins);
        }
    }

    [Fact]
    public void Full_laundry_offers_to_rent_a_slot_and_scrolls_to_it()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        FillAllMachines(menu);
        menu.inventory.Open();
        RunSeconds(1);

        // a cancelled drag of an item must not open the offer
        var cell = GetItemCells(menu.inventory)[0];
        var slotOffer = World.Scenes.Find<OfferAdSlot>()!;
        Drag(cell.Rect.WorldBounds.Centre, new(0, 150), beforeRelease: World.Input.CancelTouchesAndKeys);
        RunSeconds(0.5f);
        Assert.False(slotOffer.groupTransition.hasEntered);

        // a tap on an item must open it
        Press(cell);
        Assert.True(slotOffer.groupTransition.hasEntered);
        RunSteps(40);

        // after an ad, the new machine must be in the middle of the screen
        var machineCountBefore = menu.Machines.Count;
        Press(slotOffer.adButton);
        WatchAd();
        RunUntil(() => menu.Machines.Count > machineCountBefore);
        RunSeconds(1.5f);
        var newMachineX = menu.Machines[^1].Object.Rect!.WorldBounds.Centre.X;
        Assert.Equal(0.5f, newMachineX / World.Ui.ScreenSizeInPixels.X, tolerance: 0.05f);
    }

    void FillAllMachines(CleaningController menu)
    {
        while (menu.GetEmptySlot() is not null)
        {
            PutFirstItemIntoMachine(menu.inventory, menu.Machines.First(static machine => machine.slotDropItem.IsFree));
            RunSeconds(1.5f);
        }
    }

    [Fact]
    public void Cleaning_without_enough_coins_or_storage_space_opens_a_popup()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var machine = menu.Machines[0];
        var itemCells = GetItemCells(menu.inventory);

        // the player has the coins for one item, and a storage that is still full when this item is in the machine
        SetCoinsAndStorageLimitOnServer(coins: menu.GetPriceToCleaningItem(itemCells[0].runtimeItemData!), storageLimit: StoredItems.Count - 1);
        var item = PutFirstItemIntoMachine(menu.inventory, machine);
        RunSeconds(1);

        // a second item must not get into a machine, because the player can't pay for it
        Press(itemCells[0]);
        RunUntilPopupOpens(StorePageNames.MissingCurrency);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(WorkshopMachineState.Free, menu.Machines[1].machine.State);

        // the clean item must stay in the machine, because the storage is full
        FinishForGems(machine);
        OpenFinishedMachine(machine);
        RunUntil(() => menu.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(1);
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntilPopupOpens(InventoryFullPopup.PageName);
        RunSeconds(1);
        GoBack();
        RunUntil(() => machine.readyButton.Object.IsActiveInHierarchy);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        LeaveWorkshop();
    }

    void SetCoinsAndStorageLimitOnServer(int coins, int storageLimit)
    {
        var state = ServerPlayer;
        state.playerWallet.Coins = coins;
        state.playerInventory.itemsLimitCount = storageLimit;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
    }

    [Fact]
    public void Laundry_shows_the_server_data_after_collecting_an_item_is_refused()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        expectsErrors = true; // because the server will refuse a request
        var restoreServerBackup = CreateBackup();

        // cleans an item, and opens the page where the player can collect it
        var item = PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        FinishForGems(menu.Machines[0]);
        OpenCleanedItem(menu);

        // restores the server's data from before the cleaning, so the server refuses to return an item from the machine
        restoreServerBackup();
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(1.5f); // until the room behind the popup is loaded again
        GoBack();

        // the item must be back in the storage, and the player must be able to clean it again
        menu = WaitForWorkshop<CleaningController>();
        Assert.Equal(WorkshopMachineState.Free, menu.Machines[0].machine.State);
        AssertDataMatchesServer();
        Assert.Equal(item.playerItemId, PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]).playerItemId);
    }
}
