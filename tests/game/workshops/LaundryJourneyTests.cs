using Tests.Game.City;

namespace Tests.Game.Workshops;

public sealed class LaundryJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Cleaned_item_can_be_collected_and_has_its_full_price()
    {
        var (menu, collect) = (StartInWorkshop<CleaningController>(BuildingType.CLEANING), Vector2.Zero);
        for (var times = 0; times < 2; times++)
        {
            var (machine, coins) = (menu.Machines[0], Player.playerWallet.sc);
            var item = PutFirstItemIntoMachine(menu.inventory, machine);
            Assert.Equal(menu.GetPriceToCleaningItem(item), coins - Player.playerWallet.sc);
            FinishForGems(machine);
            // marks the second item as already appraised, which must change its price
            var appraisal = machine.GetItem()!.appraisalStatus = times == 0 ? item.AppraisalStatus : AppraisalStatus.AUTHENTIC;

            Press(machine.readyButton.button);
            var view = menu.cleaningCollectItemView;
            // skips the animation with a double tap the second time; the price must still be shown
            if (times > 0)
            {
                RunUntil(() => view.itemRevealView.groupTransition.hasEntered);
                RunSteps(20);
                TapTwice(collect);
            }
            RunUntil(() => view.page.isPageEnabled);
            RunSteps(150);
            Assert.Equal(HelperCore.CalcPriceItem(item.itemConfig, ItemState.NORMAL, appraisal), view.cleanItemPriceTextItem.currentValue);
            Assert.EndsWith(HelperConvertAndFormat.FormatNumber(view.cleanItemPriceTextItem.currentValue), view.itemCard.txtPrice!.Content);
            collect = view.collectItemButton.Rect.WorldBounds.Centre;
            Press(view.collectItemButton.button);
            RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
            Assert.Equal((ItemState.NORMAL, item.Definition.price),
                StoredItems.Where(ownItem => ownItem.playerItemId == item.playerItemId).Select(static ownItem => (ownItem.state, ownItem.price)).Single());
            RunSteps(20);
            // checks for 90 steps that no loading screen blocks taps, while the game loads the collections in the background
            for (var steps = 0; steps < 90; steps++, StepWorld())
                Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
        }
        LeaveWorkshop();
    }

    [Fact]
    public void Another_tap_while_a_machine_opens_shows_the_cleaned_item_at_once()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var (machine, shown) = (menu.Machines[0], menu.cleaningCollectItemView.itemRevealView.groupTransition);
        PutFirstItemIntoMachine(menu.inventory, machine);
        FinishForGems(machine);
        var position = new Vector3(machine.readyButton.Rect.WorldBounds.Centre, 0);
        // taps three times: the first two are a double tap, which must count as one, and only the third shows the item
        foreach (var (rest, isShown) in ((int, bool)[])[(12, false), (40, false), (6, true)])
        {
            World.Tap(position);
            RunSteps(rest);
            Assert.Equal(isShown, shown.hasEntered);
        }
    }

    [Fact]
    public void Cancelled_drag_does_not_put_the_item_into_the_machine()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var (itemCount, coins) = (StoredItems.Count, Player.playerWallet.sc);
        foreach (var cancelDrag in (Action[])[World.Input.CancelTouchesAndKeys, () => Press(Key.Escape, 2)])
        {
            var from = menu.inventory.uiItemList.optionalItemScrollView.myItems[0].Rect.WorldBounds.Centre;
            Drag(from, menu.Machines[0].slotDropItem.Rect.WorldBounds.Centre - from, cancelDrag);
            RunSteps(150);
            Assert.Equal((itemCount, coins), (StoredItems.Count, Player.playerWallet.sc));
        }
    }

    [Fact]
    public void Full_laundry_offers_to_rent_a_slot_and_scrolls_to_it()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        while (menu.GetEmptySlot() is not null)
        {
            PutFirstItemIntoMachine(menu.inventory, menu.Machines.First(static machine => machine.slotDropItem.IsFree));
            RunSteps(90);
        }
        menu.inventory.Open();
        RunSteps(60);
        var (cell, offer) = (menu.inventory.uiItemList.optionalItemScrollView.myItems[0], World.Scenes.Find<OfferAdSlot>()!);
        // cancels the drag of an item, which must not open the offer of another slot
        Drag(cell.Rect.WorldBounds.Centre, new(0, 150), World.Input.CancelTouchesAndKeys);
        RunSteps(30);
        Assert.False(offer.groupTransition.hasEntered);
        Press(cell);
        Assert.True(offer.groupTransition.hasEntered);
        RunSteps(40);
        var ownMachines = menu.Machines.Count;
        Press(offer.adButton);
        WatchAd();
        RunUntil(() => menu.Machines.Count > ownMachines);
        RunSteps(90);
        Assert.Equal(0.5f, menu.Machines[^1].Object.Rect!.WorldBounds.Centre.X / World.Ui.ScreenSizeInPixels.X, 0.05f);
    }

    [Fact]
    public void Cleaning_without_enough_coins_or_storage_space_opens_a_popup()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var (machine, list) = (menu.Machines[0], menu.inventory.uiItemList.optionalItemScrollView.myItems);
        var state = ServerPlayer;
        state.playerWallet.sc = menu.GetPriceToCleaningItem(list[0].runtimeItemData!);
        state.playerInventory.itemsLimitCount = StoredItems.Count - 1;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        var item = PutFirstItemIntoMachine(menu.inventory, machine);
        RunSteps(60);

        Press(list[0]);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuyMore);
        RunSteps(60);
        GoBack();
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(WorkshopMachineState.Free, menu.Machines[1].machine.State);

        FinishForGems(machine);
        Press(machine.readyButton.button);
        RunUntil(() => menu.cleaningCollectItemView.page.isPageEnabled);
        RunSteps(60);
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntil(static () => Pages.GetCurrentPopup() == "IN_INVENTORY_IS_FULL");
        RunSteps(60);
        GoBack();
        RunUntil(() => machine.readyButton.Object.IsActiveInHierarchy);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        LeaveWorkshop();
    }

    [Fact]
    public void Laundry_shows_the_server_data_after_collecting_an_item_is_refused()
    {
        var menu = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        expectsErrors = true;
        var restore = CreateBackup();
        var item = PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        FinishForGems(menu.Machines[0]);
        Press(menu.Machines[0].readyButton.button);
        RunUntil(() => menu.cleaningCollectItemView.page.isPageEnabled);
        RunSteps(150);
        restore();
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntil(static () => Pages.GetCurrentPopup() == GenericErrorPopup.PageName);
        RunSteps(60);
        GoBack();
        menu = WaitForWorkshop<CleaningController>();
        Assert.Equal(WorkshopMachineState.Free, menu.Machines[0].machine.State);
        AssertDataMatchesServer();
        Assert.Equal(item.playerItemId, PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]).playerItemId);
    }
}
