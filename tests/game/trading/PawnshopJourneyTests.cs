using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Trading;

/// <summary>Tests the pawnshop from a new player's first sale on. Players put items on its counter, and buyers make offers.</summary>
public sealed class PawnshopJourneyTests : CityGameTest
{
    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    static PawnShopSlotData[] PawnshopSlots => GameData.Pawnshop.playerPawnshop!.pawnshopSlots!;

    void EnterPawnshop()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        // waits until the list of items has opened
        RunSeconds(2.5f);
    }

    void LeavePawnshop()
    {
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Taps an item in the list, which puts it on the counter.</summary>
    void PutOnCounter(string itemConfigId)
    {
        var list = Shop.inventory.uiItemList;
        var cell = list.GetItemCells().First(cell => cell.runtimeItemData!.itemConfigId == itemConfigId && cell.draggableItem is { IsOutsideList: false });
        list.optionalItemScrollView.scrollRect.ScrollOffset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
        StepWorld(3);
        Press(cell);
        RunUntil(() => Array.Exists(PawnshopSlots, slot => slot.item?.itemConfigId == itemConfigId));
        RunSteps(40);
    }

    void AcceptOffer(SlotPawnshop slot)
    {
        Press(slot.checkOfferButton);
        RunSeconds(1.5f);
        var coins = Player.playerWallet.Coins;
        var value = slot.GetOfferData()!.value!.Value;
        Assert.EndsWith($" {HelperConvertAndFormat.FormatNumber(value)}", Shop.offerPopup.offerValueText.Content);
        Press(Shop.offerPopup.acceptOfferButton);
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        Assert.Equal(coins + value, Player.playerWallet.Coins);
    }

    void RepairPawnshop()
    {
        var brokenShop = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        Tap(brokenShop);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);

        // the building must keep its model while it is being repaired
        Assert.Equal(brokenShop.buildingSaveData!.GetBuildingData()!.addressableId, brokenShop.modelComponent!.buildingModel.Get<ModelView>()!.ModelName);
        RunUntil(() => brokenShop.buildingSaveData!.endDateTime <= GameTimeController.GetServerCurrentTime());
        Tap(brokenShop);
        RunUntil(() => brokenShop.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
    }

    [Fact]
    public void New_player_makes_the_first_pawnshop_sale_within_three_minutes()
    {
        StartInCity();
        var start = World.Time.UnscaledSeconds;
        RepairPawnshop();
        EnterPawnshop();
        Assert.True(Shop.noItemMessage.hasEntered);
        PutOnCounter("canvas_sneaker");
        Assert.False(Shop.noItemMessage.hasEntered);
        var slot = Shop.GetSlots()[0];
        RunUntil(() => slot.GetOfferData() is { HasBuyer: true } && slot.characterGroup.hasEntered);
        AcceptOffer(slot);
        Assert.InRange(World.Time.UnscaledSeconds - start, 0, 180);

        PutOnCounter("potted_cactus");
        LeavePawnshop();
        var offerEnd = PawnshopSlots[0].offer!.endTime;
        RunUntil(() => GameTimeController.GetServerCurrentTime() > offerEnd);
        EnterPawnshop();
        Assert.True(Shop.GetSlots()[0].GetOfferData() is { HasBuyer: true });
        RunUntil(() => Shop.GetSlots()[0].characterGroup.hasEntered);

        // restarts the game, after which the items must still be on the counter
        HelperCore.ResetGame();
        RunUntilCityIsIdle();
        RunUntil(static () => GameData.Pawnshop.playerPawnshop is not null);
        Assert.Equal("potted_cactus", PawnshopSlots[0].item!.itemConfigId);
    }

    [Fact]
    public void Pawnshop_badge_appears_for_new_offers_but_not_for_those_already_seen()
    {
        StartInCity();
        RepairPawnshop();
        EnterPawnshop();
        PutOnCounter("canvas_sneaker");
        RunUntil(static () => PawnshopSlots[0].offer is { HasBuyer: true });
        RunSeconds(1);
        LeavePawnshop();
        RunSeconds(1);
        var badge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .Find(static badge => badge.uiBuildingView?.buildingView.GetBuildingType() == BuildingType.PAWNSHOP)!;
        var declined = PawnshopSlots[0].offer!.offerId;
        Assert.False(badge.notificationIsActive);
        RunUntil(() => PawnshopSlots[0].offer!.offerId != declined);
        RunSeconds(1);
        Assert.Equal(NotificationIndicatorType.PAWNSHOP_OFFER, badge.LargeBadgeType);
    }
}

/// <summary>Tests the pawnshop while several things happen at the same moment, such as taps, late responses and the end of waiting times.</summary>
public sealed class PawnshopTimingTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    PawnshopBuildingMenu EnterPawnshop()
    {
        // keeps managers from asking for work during the test
        ManagerController.PostponePopup("pawnshop", GameTimeController.GetServerCurrentTime().AddDays(1));
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        RunSeconds(2);
        return World.Scenes.Find<PawnshopBuildingMenu>()!;
    }

    static string[] GetOwnedItemIds() =>
    [
        .. Player.playerInventory.itemsData.Select(static item => item.playerItemId)
            .Concat(GameData.Pawnshop.playerPawnshop!.pawnshopSlots!.Where(static slot => slot.HasItem).Select(static slot => slot.item!.playerItemId))
            .Order(StringComparer.Ordinal),
    ];

    [Fact]
    public void Item_card_dropped_on_the_counter_does_not_cover_the_scout_button()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var list = shop.inventory.uiItemList.optionalItemScrollView;
        var collections = GameData.Collections;
        var cell = list.myItems.First(itemCell => itemCell.runtimeItemData is { state: ItemState.NORMAL } item
            && item.Definition.IsTradable() && collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId));
        list.ScrollToCell(cell);
        RunSeconds(1);
        Drag(cell, shop.GetEmptySlot()!.Rect.WorldBounds.Centre - cell.Rect.WorldBounds.Centre);
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        World.Scenes.Find<ImportantItemConfirmationView>()!.Confirm();
        Send(new TriggerClosePopup());
        var redirectButton = shop.scoutDialog.redirectButton.button;
        RunUntil(() => redirectButton.CanBeTapped);
        RunSteps(40);

        // lets the item's card block taps; the card must not cover the scout's button
        cell.Object.Get<CanvasGroup>()!.CatchesTouches = true;
        Assert.True(redirectButton.CanBeTapped);
    }

    [Fact]
    public void Network_faults_neither_lose_nor_duplicate_pawnshop_items_or_coins()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var slot = shop.GetSlots()[2];

        // each slot that the player doesn't own must be covered by a glass dome
        Assert.Equal(shop.slotRow.SlotsParent.Children.Count(static slotObject => (slotObject.Get<PurchasableSlot>()?.slotTransition
            ?? slotObject.Get<RentSlot>()?.slotTransition ?? slotObject.Get<LockedSlot>()?.slotTransition) is { hasEntered: true }),
            World.Scenes.FindAll<ModelView>().Count(static stand => stand.ModelName == "pawn_dome"));

        // the button for the offer must appear at the position of the one that shortens the wait, so that a late tap spends no gems
        Assert.Equal(slot.checkOfferButton.Object.Rect!.WorldBounds.Centre, slot.adHurryUpButton.Object.Rect!.WorldBounds.Centre);
        foreach (var fault in (FaultyProxy.Fault[])[FaultyProxy.Fault.ClosedBeforeResponse,
            FaultyProxy.Fault.ClosedDuringResponse, FaultyProxy.Fault.NoResponse])
        {
            var itemIds = GetOwnedItemIds();
            var wallet = Player.playerWallet;
            var foundItem = Player.playerInventory.itemsData.First(static item => item.Definition is { collectionsData.Length: 0, rarity: Rarity.COMMON });
            Proxy.NextFaults.Enqueue(fault);
            shop.SetRequestPostAddItemPawnshop(slot.slotNumber, foundItem).Forget();
            RunUntil(() => slot.pawnshopSlotData.item?.playerItemId == foundItem.playerItemId);
            Assert.Equal(itemIds, GetOwnedItemIds());

            var gems = wallet.Gems;
            Proxy.NextFaults.Enqueue(fault);
            WaitForTask(shop.DoHurryUp(slot, paysWithAd: false));
            Assert.True(slot.GetOfferData() is { HasBuyer: true });
            Assert.Equal(gems - 1, wallet.Gems);

            var coins = wallet.Coins;
            var offer = slot.GetOfferData()!;
            Proxy.NextFaults.Enqueue(fault);
            WaitForTask(shop.AcceptOffer(slot, offer));
            Assert.Equal(coins + offer.value, wallet.Coins);
            Assert.Equal(itemIds.Length - 1, GetOwnedItemIds().Length);
        }

        RunSeconds(1.5f);

        // pays for the next buyer, whose offer must open at once
        slot = shop.GetSlots().First(static slot => slot.pawnshopSlotData.HasItem);
        WaitForTask(shop.DoHurryUp(slot, paysWithAd: false));
        RunSeconds(1.5f);

        // updates all slots while the offer's button is pressed; the tap must still count
        var sign = slot.checkOfferButton.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new(InputKind.PointerDown, sign));
        StepWorld(2);
        WaitForTask(shop.OnUpdatePawnshop());
        World.Input.AddEvent(new(InputKind.PointerUp, sign));
        RunSeconds(1.5f);
        Assert.True(shop.offerPopup.transition.hasEntered);
        var declined = slot.GetOfferData()!.offerId;

        // spends ten minutes in the settings, so that the buyer's time runs out, and pays for the next offer
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);
        Press(shop.offerPopup.hurryUpButton);
        RunUntil(() => slot.GetOfferData()!.offerId != declined);
        RunSeconds(1.5f);
        var popup = shop.offerPopup;
        var next = slot.GetOfferData()!;
        Assert.True(popup.transition.hasEntered);
        Assert.Equal($"<sprite=0> {HelperConvertAndFormat.FormatNumber(next.value!.Value)}", popup.offerValueText.Content);
        Assert.Equal(next.endTime, popup.offerTimer.GetEndDateTime());

        // lets another buyer arrive while the settings are open above the offer; the settings must stay open
        var other = shop.GetSlots().First(counterSlot => counterSlot != slot && counterSlot.pawnshopSlotData.HasItem);
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        other.offerTimer.callback!();
        RunSeconds(1);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
        GoBack();
        RunSeconds(1);

        // lets another buyer arrive just before a tap on "accept", which must still sell the item
        other.offerTimer.callback!();
        StepWorld(3);
        World.Tap(new(popup.acceptOfferButton.Rect.WorldBounds.Centre, 0));
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Rents a slot for a day by watching an ad. Returns the shop and the number of slots that the player owns.</summary>
    (PawnshopBuildingMenu Shop, int OwnSlots) RentSlot()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var ownSlots = shop.GetSlots().Count;
        var rent = shop.slotsComponent.rentSlot!;
        rent.OnFullAdWatchedCallback(new(rent.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => shop.GetSlots().Count > ownSlots);
        return (shop, ownSlots);
    }

    [Fact]
    public void Expired_rented_pawnshop_slot_disappears_after_its_item_was_sold()
    {
        var (shop, ownSlots) = RentSlot();
        Lay();
        RunSeconds(1.5f);
        GoBack();
        RunUntil(static () => IsCityIdle);
        SpendTimeInBackground(TimeSpan.FromHours(25));

        // schedules a notification for each slot, although the offers end at nearly the same time
        GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification.cooldownHours = 0;
        shop = EnterPawnshop();
        var rented = shop.GetSlots()[^1];
        var rentedSlotNumber = rented.slotNumber;
        Assert.True(HasNotification());
        WaitForTask(shop.AcceptOffer(rented, rented.GetOfferData()!));
        RunSteps(2);
        Assert.False(HasNotification());
        Lay();
        Assert.Equal(ownSlots, shop.GetSlots().Count);
        Assert.Null(shop.GetEmptySlot());

        bool HasNotification() => GameData.Get<RuntimeLocalNotificationScriptable>().Data
            .GetLocalNotification(LocalNotificationType.PAWNSHOP_NEW_OFFER, $"{rentedSlotNumber}") is not null;

        // sends the request for putting an item into a free slot, as a tap on the item does
        void Lay() => WaitForTask(shop.SetRequestPostAddItemPawnshop(shop.GetEmptySlot()!.slotNumber,
            Player.playerInventory.itemsData.First(static item => item.Definition.collectionsData.Length == 0)));
    }

    [Fact]
    public void Item_placed_in_a_rented_slot_as_it_expires_is_not_lost()
    {
        var (shop, ownSlots) = RentSlot();
        RunSeconds(1.5f);
        GoBack();
        RunUntil(static () => IsCityIdle);
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        shop = EnterPawnshop();
        Clock.Advance(TimeSpan.FromMinutes(12));
        var free = shop.GetSlots().FindAll(static slot => slot.IsFree);
        var owned = GetOwnedItemIds();
        var items = Player.playerInventory.itemsData.FindAll(static item => item.Definition.collectionsData.Length == 0);
        WaitForTask(Task.WhenAll(shop.SetRequestPostAddItemPawnshop(free[0].slotNumber, items[0]),
            shop.SetRequestPostAddItemPawnshop(free[^1].slotNumber, items[1])));
        Assert.Equal(ownSlots, shop.GetSlots().Count);
        Assert.Equal(owned, GetOwnedItemIds());
    }

    [Fact]
    public void Pawnshop_item_that_the_server_does_not_accept_returns_to_the_inventory()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var itemIds = GetOwnedItemIds();
        var foundItem = Player.playerInventory.itemsData.First(static item => item.Definition.collectionsData.Length == 0);
        Send(new TriggerMockRequestOneTime(EndpointType.PostPawnshopAddItem,
            GameJson.Serialize(new ResponsePostAddItemPawnshop { playerPawnshop = GameData.Pawnshop.playerPawnshop })));
        WaitForTask(shop.SetRequestPostAddItemPawnshop(3, foundItem));
        RunSteps(5);
        Assert.Equal(itemIds, GetOwnedItemIds());
        Assert.False(shop.GetSlots()[2].IsOccupied());
        Assert.False(GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateUpdatableFeedback);

        // leaves no room in the storage; the item must stay on the counter
        Player.playerInventory.itemsLimitCount = Player.playerInventory.itemsData.Count;
        WaitForTask(shop.RemoveItem(shop.GetSlots()[0], CurrencyType.SC));
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Pawnshop_without_slots_is_full_and_empty_but_unloaded_data_is_neither()
    {
        var data = new RuntimePawnshopData();
        Assert.False(data.IsEmpty());
        Assert.False(data.IsFull());
        Assert.False(data.HasEmptySlot());
        Assert.False(data.IsEmptySlot(1));
        data.playerPawnshop = new() { pawnshopSlots = [] };
        Assert.True(data.IsEmpty());
        Assert.True(data.IsFull());
        Assert.False(data.HasEmptySlot());
        Assert.False(data.IsEmptySlot(1));
        data.playerPawnshop.pawnshopSlots = [new() { slotNumber = 1, item = new() }, new() { slotNumber = 2, item = new() { playerItemId = "laid" } }];
        Assert.False(data.IsEmpty());
        Assert.False(data.IsFull());
        Assert.True(data.HasEmptySlot());
        Assert.True(data.IsEmptySlot(1));
        Assert.False(data.IsEmptySlot(2));
    }

    [Fact]
    public void Reward_animations_are_allowed_again_only_after_a_short_delay()
    {
        var feedback = new GameUpdateResponseFeedbackData();
        feedback.SetStopAllGameUpdateFeedbacks(true);
        feedback.SetStopGameUpdateParticleFeedback(false);
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);
        Assert.True(feedback.stopGameUpdateParticleFeedback);
        RunSteps(2);
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);
        Assert.False(feedback.stopGameUpdateParticleFeedback);
    }

    [Fact]
    public void Pawnshop_countdowns_pause_while_an_item_confirmation_is_open()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var cell = shop.inventory.uiItemList.GetItemCells().First(static cell => NotificationHelper.CanPlaceOnCollections(cell.runtimeItemData!));
        var drop = shop.GetSlots()[2].ValidateDrop(cell);
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);

        // updates all slots while the question about the item is open
        var news = shop.OnUpdatePawnshop();

        // the update must not show a loading screen, which would block taps
        Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
        WaitForTask(news);
        Assert.All(shop.GetSlots()[..2], static slot => Assert.True(slot.offerTimer.pauseTime));
        RunSeconds(1);
        GoBack();
        Assert.False(WaitForTask(drop));
        Assert.All(shop.GetSlots()[..2], static slot => Assert.False(slot.offerTimer.pauseTime));
    }

    [Fact]
    public void Double_tap_in_the_item_list_does_not_select_the_next_item()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var list = shop.inventory.uiItemList;
        var taps = 0;
        EventManager.Instance.AddListener<OnItemCellClicked>(_ => taps++);
        var cell = list.GetItemCells().First(static cell => cell.runtimeItemData!.Definition.collectionsData.Length == 0
            && cell is { StackSize: 1, itemUI: not null });
        var position = new Vector3(cell.Rect.WorldBounds.Centre, 0);
        World.Tap(position);
        RunUntil(() => !list.GetItemCells().Contains(cell) && !World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
        StepWorld(2);
        World.Tap(position);
        StepWorld(2);
        Assert.Equal(1, taps);
        RunSeconds(1);
        World.Tap(position);
        StepWorld(2);
        Assert.Equal(2, taps);
    }

    [Fact]
    public void Back_key_or_leaving_the_pawnshop_cancels_the_question_before_a_sale()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        foreach (Action leaveShop in (Action[])[GoBack, shop.Close])
        {
            var question = shop.CollectionCheck(isRepeated: false);
            RunUntil(() => shop.dialogTransition.hasEntered);
            RunSeconds(0.5f);
            Assert.False(question.IsCompleted);
            leaveShop();
            Assert.False(WaitForTask(question));
        }

        RunUntil(static () => IsCityIdle);
    }

    [Fact]
    public void Random_taps_in_the_pawnshop_neither_lose_nor_duplicate_items()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var random = new Random(3);
        var shop = EnterPawnshop();
        var start = GetOwnedItemIds();
        var sold = 0;
        EventManager.Instance.AddListener<OnPawnshopItemSold>(_ => sold++);
        foreach (var slot in shop.GetSlots().Take(2).ToArray())
            WaitForTask(shop.DoHurryUp(slot, paysWithAd: false));
        for (var time = 0; time < 100; time++)
        {
            if (Pages.HasPopupOpen)
                GoBack();
            for (var taps = random.Next(1, 4); taps > 0; taps--, StepWorld(random.Next(2, 4)))
                World.Tap(new Vector3(ChooseRandomButton(shop, random).Rect.WorldBounds.Centre, 0));
            RunSteps(random.Next(5) == 0 ? 400 : random.Next(1, 20));
        }

        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSeconds(5);
        Assert.Equal(GetOwnedItemIds().Distinct().Count(), GetOwnedItemIds().Length);
        Assert.Empty(GetOwnedItemIds().Except(start));
        Assert.Equal(start.Length - sold, GetOwnedItemIds().Length);
        Assert.True(sold > 0, "nothing was sold");
    }

    /// <summary>Returns a random button, and often one that leads to a sale. Leaves out the buttons that lead out of the shop.</summary>
    Button ChooseRandomButton(PawnshopBuildingMenu shop, Random random)
    {
        var buttons = shop.Object.GetAllInBranch<Button>().FindAll(button => button is { CanBeTapped: true, IsInteractable: true }
            && button.Rect.WorldBounds.Centre.X < World.Ui.ScreenSizeInPixels.X
            && button.Object != shop.upgradeButton && button.Object.Name != "leave" && button.Object.Get<LockedSlot>() is null);
        var selling = buttons.FindAll(button => button == shop.offerPopup.acceptOfferButton.button
            || shop.GetSlots().Exists(slot => slot.checkOfferButton.button == button));
        var some = selling.Count > 0 && random.Next(2) == 0 ? selling : buttons;
        return some.Count > 0 ? some[random.Next(some.Count)] : shop.offerPopup.acceptOfferButton.button;
    }

    [Fact]
    public void Minor_upgrade_shortens_the_pawnshop_waiting_times_immediately()
    {
        StartGame();
        WaitForCityAndClosePopups();
        EnterPawnshop();
        var shop = Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        var before = GameData.Pawnshop.timeBenefit;
        shop.minorLevel++;
        Send(new OnUpgradeMinorBuilding(shop));
        Assert.True(GameData.Pawnshop.timeBenefit < before);
    }
}
