using Tests.Game.City;
using Tests.Game.Net;

namespace Tests.Game.Trading;

/// <summary>Tests the pawnshop from a new player's first sale on. Players put items on its counter, and buyers make offers.</summary>
public sealed class PawnshopJourneyTests : CityGameTest
{
    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    static PawnShopSlotData[] PawnshopSlots => GameData.Pawnshop.Slots;

    void EnterPawnshop()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);

        // waits until the list of items has opened
        RunSeconds(2.5f);
    }

    /// <summary>Taps an item in the list, which puts it on the counter.</summary>
    void PutOnCounter(string itemConfigId)
    {
        var list = Shop.inventory.uiItemList;
        var cellsInList = list.GetItemCells().Where(static cell => cell.draggableItem is { IsOutsideList: false });
        var cell = cellsInList.First(cell => cell.runtimeItemData!.itemConfigId == itemConfigId);

        // scrolls the list until the item is visible
        const float maxDistanceFromLeftEdge = 300;
        var scrollOffset = Math.Max(0, cell.Rect.AnchoredPosition.X - maxDistanceFromLeftEdge);
        list.optionalItemScrollView.scrollRect.ScrollOffset = new(scrollOffset, 0);
        StepWorld(3);
        Press(cell);
        RunUntil(() => Array.Exists(PawnshopSlots, slot => slot.item?.itemConfigId == itemConfigId));
        RunSteps(40);
    }

    /// <summary>Opens the buyer's offer and accepts it. The player must get exactly the price that the popup shows.</summary>
    void AcceptOffer(SlotPawnshop slot)
    {
        Press(slot.checkOfferButton);
        RunSeconds(1.5f);
        var coins = Player.playerWallet.Coins;

        // the popup shows an icon and the price
        var price = slot.GetOfferData()!.value!.Value;
        Assert.EndsWith($" {HelperConvertAndFormat.FormatNumber(price)}", Shop.offerPopup.offerValueText.Content);

        Press(Shop.offerPopup.acceptOfferButton);
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        Assert.Equal(coins + price, Player.playerWallet.Coins);
    }

    /// <summary>Pays for the repair of the ruined pawnshop, and waits until the player can use the building.</summary>
    void RepairPawnshop()
    {
        // taps the ruin, and pays on the page that opens
        var building = City.GetBuildingViewByType(BuildingType.PAWNSHOP)!;
        Tap(building);
        WaitForPage(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);

        // the building must keep its model while it is being repaired
        var settings = building.buildingSaveData!.GetBuildingData()!;
        var model = building.modelComponent!.buildingModel.Get<ModelView>()!;
        Assert.Equal(settings.addressableId, model.ModelName);

        // when the time for the repair is over, the player has to tap the building once to finish the repair
        RunUntil(() => building.buildingSaveData!.endDateTime <= GameTimeController.GetServerCurrentTime());
        Tap(building);
        RunUntil(() => building.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
    }

    [Fact]
    public void New_player_makes_the_first_pawnshop_sale_within_three_minutes()
    {
        StartInCity();
        var startTime = World.Time.UnscaledSeconds;
        RepairPawnshop();
        EnterPawnshop();

        // the sign that explains the pawnshop must disappear with the first item
        Assert.True(Shop.noItemMessage.hasEntered);
        PutOnCounter("canvas_sneaker");
        Assert.False(Shop.noItemMessage.hasEntered);

        // accepts the offer of the first buyer, which must be possible within three minutes after the start
        var slot = Shop.GetSlots()[0];
        RunUntil(() => slot.HasBuyer && slot.characterGroup.hasEntered);
        AcceptOffer(slot);
        Assert.InRange(World.Time.UnscaledSeconds - startTime, 0, 180);

        // the buyer of a second item arrives while the player is in the city, and must be in the shop when the player returns
        PutOnCounter("potted_cactus");
        GoBackToCity();
        var buyerArrivalTime = PawnshopSlots[0].offer!.endTime;
        RunUntil(() => GameTimeController.GetServerCurrentTime() > buyerArrivalTime);
        EnterPawnshop();
        Assert.True(Shop.GetSlots()[0].HasBuyer);
        RunUntil(() => Shop.GetSlots()[0].characterGroup.hasEntered);

        // after a restart of the game, the second item must still be on the counter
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

        // waits in the pawnshop until the player has seen the first buyer
        EnterPawnshop();
        PutOnCounter("canvas_sneaker");
        RunUntil(static () => GameData.Pawnshop.HasBuyer());
        RunSeconds(1);
        GoBackToCity();
        RunSeconds(1);

        // the building must have no badge, because the player knows this offer
        var badge = World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
            .Find(static badge => badge.uiBuildingView?.buildingView.GetBuildingType() == BuildingType.PAWNSHOP)!;
        Assert.False(badge.notificationIsActive);

        // waits in the city until another buyer has replaced the first one; the badge must then appear
        var seenOfferId = GetOfferId();
        RunUntil(() => GetOfferId() != seenOfferId);
        RunSeconds(1);
        Assert.Equal(NotificationIndicatorType.PAWNSHOP_OFFER, badge.LargeBadgeType);

        static string GetOfferId() => PawnshopSlots[0].offer!.offerId;
    }
}

/// <summary>Tests the pawnshop while several things happen at the same moment, such as taps, late responses and the end of waiting times.</summary>
public sealed class PawnshopTimingTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    PawnshopBuildingMenu StartInPawnshop()
    {
        StartGame();
        WaitForCityAndClosePopups();
        return EnterPawnshop();
    }

    PawnshopBuildingMenu EnterPawnshop()
    {
        // the popup that offers a manager must not open during the test
        ManagerController.PostponePopup("pawnshop", GameTimeController.GetServerCurrentTime().AddDays(1));
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        RunSeconds(2);
        return World.Scenes.Find<PawnshopBuildingMenu>()!;
    }

    bool IsLoadingScreenShown => World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL);

    /// <summary>Returns the sorted ids of all items in the player's inventory and on the counter.</summary>
    static string[] GetOwnedItemIds()
    {
        var itemsOnCounter = GameData.Pawnshop.Slots.Where(static slot => slot.HasItem).Select(static slot => slot.item!);
        var items = Player.playerInventory.itemsData.Concat(itemsOnCounter);
        return [.. items.Select(static item => item.playerItemId).Order(StringComparer.Ordinal)];
    }

    /// <summary>Returns the items that belong to no collection. The player can sell them without a question.</summary>
    static List<RuntimeItemData> FindItemsWithoutCollection() =>
        Player.playerInventory.itemsData.FindAll(static item => item.Definition.collectionsData.Length == 0);

    /// <summary>Sends the request that puts an item into a slot on the counter.</summary>
    static Task PutItemIntoSlot(PawnshopBuildingMenu shop, int slotNumber, RuntimeItemData item) => shop.SetRequestPostAddItemPawnshop(slotNumber, item);

    /// <summary>Pays gems so that the next buyer of a slot's item arrives at once.</summary>
    void PayForNextBuyer(PawnshopBuildingMenu shop, SlotPawnshop slot) => WaitForTask(shop.DoHurryUp(slot, paysWithAd: false));

    /// <summary>Requests the current data of all slots from the server, and shows it. The game does this when a countdown ends.</summary>
    static Task ReloadSlots(PawnshopBuildingMenu shop) => shop.OnUpdatePawnshop();

    [Fact]
    public void Item_card_dropped_on_the_counter_does_not_cover_the_scout_button()
    {
        // drags an item that a collection needs to the counter
        var shop = StartInPawnshop();
        var list = shop.inventory.uiItemList.optionalItemScrollView;
        var cell = list.myItems.First(IsNeededByCollection);
        list.ScrollToCell(cell);
        RunSeconds(1);
        var wayToSlot = shop.GetEmptySlot()!.Rect.WorldBounds.Centre - cell.Rect.WorldBounds.Centre;
        Drag(cell, wayToSlot);

        // a popup asks whether the player really wants to sell the item. Answers yes, and closes the popup
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        World.Scenes.Find<ImportantItemConfirmationView>()!.Confirm();
        Send(new TriggerClosePopup());

        // then the scout appears with another question
        var scoutButton = shop.scoutDialog.redirectButton.button;
        RunUntil(() => scoutButton.CanBeTapped);
        RunSteps(40);

        // the dropped card must not cover this button
        AssertCardDoesNotCover(scoutButton, cell);

        static bool IsNeededByCollection(ItemCell itemCell) => itemCell.runtimeItemData is { state: ItemState.NORMAL } item
            && item.Definition.IsTradable() && GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId);
    }

    static void AssertCardDoesNotCover(Button button, ItemCell card)
    {
        // taps usually pass through a dropped card; now it would stop those on a button behind it
        card.Object.Get<CanvasGroup>()!.CatchesTouches = true;
        Assert.True(button.CanBeTapped);
    }

    [Fact]
    public void Network_faults_neither_lose_nor_duplicate_pawnshop_items_or_coins()
    {
        var shop = StartInPawnshop();
        AssertGlassDomesCoverUnownedSlots(shop);
        var slot = shop.GetSlots()[2];
        AssertOfferButtonReplacesAdButton(slot);

        // sells three items, each with another kind of fault
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.ClosedBeforeResponse);
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.ClosedDuringResponse);
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.NoResponse);
        RunSeconds(1.5f);

        SellItemDespiteInterruptions(shop);
        GoBackToCity();
    }

    /// <summary>
    /// Checks that the button for an offer will appear exactly where the ad button is now. If the player taps there too early, the tap spends no gems.
    /// </summary>
    static void AssertOfferButtonReplacesAdButton(SlotPawnshop slot) =>
        Assert.Equal(slot.checkOfferButton.Object.Rect!.WorldBounds.Centre, slot.adHurryUpButton.Object.Rect!.WorldBounds.Centre);

    /// <summary>Sells an item from the counter. Meanwhile the slots are updated, an offer expires, and other buyers arrive.</summary>
    void SellItemDespiteInterruptions(PawnshopBuildingMenu shop)
    {
        var slot = shop.GetSlots().First(static slot => slot.pawnshopSlotData.HasItem);
        PayForNextBuyer(shop, slot);
        RunSeconds(1.5f);
        OpenOfferDuringUpdate(shop, slot);
        ReplaceExpiredOffer(shop, slot);
        AcceptOfferWhileOtherBuyerArrives(shop, slot);
    }

    /// <summary>Checks that there is a glass dome for each slot on the counter that the player doesn't own.</summary>
    void AssertGlassDomesCoverUnownedSlots(PawnshopBuildingMenu shop)
    {
        var unownedSlotCount = shop.slotRow.SlotsParent.Children.Count(IsVisibleUnownedSlot);
        var domeCount = World.Scenes.FindAll<ModelView>().Count(static model => model.ModelName == "pawn_dome");
        Assert.Equal(unownedSlotCount, domeCount);

        // a slot that the player can buy, rent or unlock. It is visible if its transition has entered
        static bool IsVisibleUnownedSlot(SceneObject slot) =>
            slot.Get<PurchasableSlot>() is { slotTransition.hasEntered: true }
            || slot.Get<RentSlot>() is { slotTransition.hasEntered: true }
            || slot.Get<LockedSlot>() is { slotTransition.hasEntered: true };
    }

    /// <summary>Puts an item on the counter, pays for a buyer and sells the item. Each of the three requests suffers the same network fault.</summary>
    void SellItemDespiteFaults(PawnshopBuildingMenu shop, SlotPawnshop slot, FaultyProxy.Fault fault)
    {
        var itemIds = GetOwnedItemIds();
        var wallet = Player.playerWallet;

        // puts a common item on the counter, which must not change what the player owns
        var item = FindItemsWithoutCollection().First(static item => item.Definition.rarity == Rarity.COMMON);
        Proxy.NextFaults.Enqueue(fault);
        PutItemIntoSlot(shop, slot.slotNumber, item).Forget();
        RunUntil(() => slot.pawnshopSlotData.item?.playerItemId == item.playerItemId);
        Assert.Equal(itemIds, GetOwnedItemIds());

        // pays for a buyer, which costs one gem for a common item
        var gems = wallet.Gems;
        Proxy.NextFaults.Enqueue(fault);
        PayForNextBuyer(shop, slot);
        Assert.True(slot.HasBuyer);
        Assert.Equal(gems - 1, wallet.Gems);

        // sells the item, which must add the price once and remove one item
        var coins = wallet.Coins;
        var offer = slot.GetOfferData()!;
        Proxy.NextFaults.Enqueue(fault);
        WaitForTask(shop.AcceptOffer(slot, offer));
        Assert.Equal(coins + offer.value, wallet.Coins);
        Assert.Equal(itemIds.Length - 1, GetOwnedItemIds().Length);
    }

    /// <summary>Taps the button that opens a buyer's offer. The slots are updated before the finger is lifted, but the offer must open nevertheless.</summary>
    void OpenOfferDuringUpdate(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        var buttonPosition = slot.checkOfferButton.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new(InputKind.PointerDown, buttonPosition));
        StepWorld(2);
        WaitForTask(ReloadSlots(shop));
        World.Input.AddEvent(new(InputKind.PointerUp, buttonPosition));
        RunSeconds(1.5f);
        Assert.True(shop.offerPopup.transition.hasEntered);
    }

    /// <summary>Lets the open offer expire, and pays for the next one. The popup must then show this next offer.</summary>
    void ReplaceExpiredOffer(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        // the offer expires while the player spends ten minutes in the settings
        var popup = shop.offerPopup;
        var expiredOfferId = slot.GetOfferData()!.offerId;
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);

        // pays in the popup, so that the next buyer comes at once
        Press(popup.hurryUpButton);
        RunUntil(() => slot.GetOfferData()!.offerId != expiredOfferId);
        RunSeconds(1.5f);

        // the popup must show the price of the next offer, and the time at which this offer ends
        const string coinIcon = "<sprite=0>";
        var nextOffer = slot.GetOfferData()!;
        Assert.True(popup.transition.hasEntered);
        Assert.Equal($"{coinIcon} {HelperConvertAndFormat.FormatNumber(nextOffer.value!.Value)}", popup.offerValueText.Content);
        Assert.Equal(nextOffer.endTime, popup.offerTimer.GetEndDateTime());
    }

    /// <summary>Lets buyers arrive at another slot while an offer is open. The player must still be able to accept the offer.</summary>
    void AcceptOfferWhileOtherBuyerArrives(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        var otherSlot = shop.GetSlots().First(counterSlot => counterSlot != slot && counterSlot.pawnshopSlotData.HasItem);

        // opens the settings above the offer. They must stay open when a buyer arrives
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        EndCountdownToOtherBuyer();
        RunSeconds(1);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
        GoBack();
        RunSeconds(1);

        // accepts the offer just after another buyer has arrived. This must still sell the item
        EndCountdownToOtherBuyer();
        StepWorld(3);
        World.Tap(new(shop.offerPopup.acceptOfferButton.Rect.WorldBounds.Centre, 0));
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        RunSeconds(1);

        void EndCountdownToOtherBuyer() => otherSlot.offerTimer.callback!();
    }

    [Fact]
    public void Coming_and_leaving_buyers_do_not_walk_through_each_other()
    {
        var shop = StartInPawnshop();
        var slots = shop.GetSlots();
        PayForNextBuyer(shop, slots[1]);
        RunUntil(() => slots[1].characterGroup.hasEntered);

        // another offer sends this buyer away. Meanwhile, two others come
        PayForNextBuyer(shop, slots[1]);
        PayForNextBuyer(shop, slots[0]);
        RunUntil(() =>
        {
            AssertBuyersKeepDistance();
            return slots[0].characterGroup.hasEntered && slots[1].characterGroup.hasEntered;
        });
    }

    [Fact]
    public void Buyers_of_nine_items_do_not_touch_each_other_on_their_way()
    {
        // builds a door and the largest possible number of slots, without the rest of the room
        const int slotCount = 9;
        var firstSlotPosition = new Vector3(-3.75f, 1.07f, 0.55f);
        var room = new SceneObject("room");
        var door = PawnshopDoor.Build(room);
        for (var index = 0; index < slotCount; index++)
        {
            var slotPosition = firstSlotPosition + new Vector3(index * PawnshopRoom.MetresBetweenSlotCentres, 0, 0);
            var buyer = PawnshopBuyer.Build(new SceneObject($"slot {index}", room) { LocalPosition = slotPosition }, door);
            buyer.EnterShop();
            RunUntil(() =>
            {
                AssertBuyersKeepDistance();
                return buyer.IsAtCounter;
            });
        }
    }

    void AssertBuyersKeepDistance()
    {
        const float minDistance = 0.8f;
        var positions = World.Scenes.FindAll<PawnshopBuyer>()
            .FindAll(static buyer => buyer.Object.IsActiveInHierarchy)
            .ConvertAll(static buyer => buyer.Object.Position);
        for (var first = 0; first < positions.Count; first++)
            for (var second = first + 1; second < positions.Count; second++)
                Assert.InRange(Vector3.Distance(positions[first], positions[second]), minDistance, float.MaxValue);
    }

    /// <summary>Starts the game, and rents a slot in the pawnshop for a day by watching an ad.</summary>
    /// <returns>The shop, and the number of its slots without the rented one.</returns>
    (PawnshopBuildingMenu Shop, int OwnSlotCount) StartWithRentedSlot()
    {
        var shop = StartInPawnshop();
        var ownSlotCount = shop.GetSlots().Count;

        // reports that the player has watched the ad to its end, after which the slot must appear
        var slotForRent = shop.slotsComponent.rentSlot!;
        slotForRent.OnFullAdWatchedCallback(new(slotForRent.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => shop.GetSlots().Count > ownSlotCount);
        return (shop, ownSlotCount);
    }

    /// <summary>Returns the rented slot, which is the last one on the counter.</summary>
    static SlotPawnshop GetRentedSlot(PawnshopBuildingMenu shop) => shop.GetSlots()[^1];

    /// <summary>Puts an item into the free slot that a tap on the item would choose. A rented slot is chosen first.</summary>
    void PutItemIntoFreeSlot(PawnshopBuildingMenu shop) =>
        WaitForTask(PutItemIntoSlot(shop, shop.GetEmptySlot()!.slotNumber, FindItemsWithoutCollection()[0]));

    static bool HasNotificationForSlot(int slotNumber) => GameData.Get<RuntimeLocalNotificationScriptable>().Data
        .GetLocalNotification(LocalNotificationType.PAWNSHOP_NEW_OFFER, $"{slotNumber}") is not null;

    [Fact]
    public void Expired_rented_pawnshop_slot_disappears_after_its_item_was_sold()
    {
        // puts an item into the rented slot, and stays away until the rent of one day has ended
        var (shop, ownSlotCount) = StartWithRentedSlot();
        PutItemIntoFreeSlot(shop);
        RunSeconds(1.5f);
        GoBackToCity();
        SpendTimeInBackground(TimeSpan.FromHours(25));

        // without this pause between two notifications, each slot with an item gets its own
        GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification.cooldownHours = 0;

        // the slot must still be there, because its item isn't sold yet
        shop = EnterPawnshop();
        var rentedSlot = GetRentedSlot(shop);
        var rentedSlotNumber = rentedSlot.slotNumber;
        Assert.True(HasNotificationForSlot(rentedSlotNumber));

        // sells the item, after which the notification about its next buyer must disappear
        WaitForTask(shop.AcceptOffer(rentedSlot, rentedSlot.GetOfferData()!));
        RunSteps(2);
        Assert.False(HasNotificationForSlot(rentedSlotNumber));

        // puts an item into the player's last free slot. The rented slot must be gone now
        PutItemIntoFreeSlot(shop);
        Assert.Equal(ownSlotCount, shop.GetSlots().Count);
        Assert.Null(shop.GetEmptySlot());
    }

    [Fact]
    public void Item_placed_in_a_rented_slot_as_it_expires_is_not_lost()
    {
        var (shop, ownSlotCount) = StartWithRentedSlot();
        RunSeconds(1.5f);
        GoBackToCity();

        // enters the pawnshop six minutes before the rent of one day ends, and stays there for twelve minutes. The page still shows the slot
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        shop = EnterPawnshop();
        Clock.Advance(TimeSpan.FromMinutes(12));

        // at the same time, puts an item into one of the player's own slots, and another one into the rented slot
        var itemIds = GetOwnedItemIds();
        var items = FindItemsWithoutCollection();
        var ownSlot = shop.GetSlots().Find(static slot => slot.IsFree)!;
        var fillingOwnSlot = PutItemIntoSlot(shop, ownSlot.slotNumber, items[0]);
        var fillingRentedSlot = PutItemIntoSlot(shop, GetRentedSlot(shop).slotNumber, items[1]);
        WaitForTask(Task.WhenAll(fillingOwnSlot, fillingRentedSlot));

        // the rented slot must be gone, and the player must still own both items
        Assert.Equal(ownSlotCount, shop.GetSlots().Count);
        Assert.Equal(itemIds, GetOwnedItemIds());
    }

    [Fact]
    public void Pawnshop_item_that_the_server_does_not_accept_returns_to_the_inventory()
    {
        var shop = StartInPawnshop();
        var itemIds = GetOwnedItemIds();
        var slot = shop.GetSlots()[2];

        // tries to put an item into the slot, but gets the response that the pawnshop is unchanged
        var unchangedPawnshop = new ResponsePostAddItemPawnshop { playerPawnshop = GameData.Pawnshop.playerPawnshop };
        Send(new TriggerMockRequestOneTime(EndpointType.PostPawnshopAddItem, GameJson.Serialize(unchangedPawnshop)));
        WaitForTask(PutItemIntoSlot(shop, slot.slotNumber, FindItemsWithoutCollection()[0]));
        RunSteps(5);

        // the item must be back in the inventory, and the slot must be empty
        Assert.Equal(itemIds, GetOwnedItemIds());
        Assert.False(slot.IsOccupied());

        // during the request, the balances on the screen stood still. They must be able to change again
        var areBalancesFrozen = GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateUpdatableFeedback;
        Assert.False(areBalancesFrozen);

        AssertItemCannotReturnToFullStorage(shop);
    }

    /// <summary>Tries to take an item off the counter while the storage is full, which must only open a popup.</summary>
    void AssertItemCannotReturnToFullStorage(PawnshopBuildingMenu shop)
    {
        Player.playerInventory.itemsLimitCount = Player.playerInventory.itemsData.Count;
        WaitForTask(shop.RemoveItem(shop.GetSlots()[0], CurrencyType.SC));
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Pawnshop_without_slots_is_full_and_empty_but_unloaded_data_is_neither()
    {
        // not loaded yet
        var data = new RuntimePawnshopData();
        Assert.False(data.IsEmpty());
        Assert.False(data.IsFull());
        Assert.False(data.HasEmptySlot());
        Assert.False(data.IsEmptySlot(1));

        // loaded, but without slots
        data.playerPawnshop = new() { pawnshopSlots = [] };
        Assert.True(data.IsEmpty());
        Assert.True(data.IsFull());
        Assert.False(data.HasEmptySlot());
        Assert.False(data.IsEmptySlot(1));

        // loaded, with two slots. The first one counts as empty, because its item has no id
        var emptySlot = new PawnShopSlotData { slotNumber = 1, item = new() };
        var slotWithItem = new PawnShopSlotData { slotNumber = 2, item = new() { playerItemId = "laid" } };
        data.playerPawnshop.pawnshopSlots = [emptySlot, slotWithItem];
        Assert.False(data.IsEmpty());
        Assert.False(data.IsFull());
        Assert.True(data.HasEmptySlot());
        Assert.True(data.IsEmptySlot(1));
        Assert.False(data.IsEmptySlot(2));
    }

    [Fact]
    public void Reward_animations_are_allowed_again_only_after_a_short_delay()
    {
        // stops both animations: the flying rewards ("particles"), and the balances that count up ("updatables")
        var feedback = new GameUpdateResponseFeedbackData();
        feedback.SetStopAllGameUpdateFeedbacks(stop: true);

        // allows the flying rewards again, which must take effect only after two frames
        feedback.SetStopGameUpdateParticleFeedback(stop: false);
        Assert.True(feedback.stopGameUpdateParticleFeedback);
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);
        RunSteps(2);
        Assert.False(feedback.stopGameUpdateParticleFeedback);

        // the balances must still be stopped
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);
    }

    [Fact]
    public void Pawnshop_countdowns_pause_while_an_item_confirmation_is_open()
    {
        // each of the first two slots has a countdown to its next buyer
        var shop = StartInPawnshop();
        var countdowns = shop.GetSlots()[..2].ConvertAll(static slot => slot.offerTimer);

        // puts an item that a collection needs into the third slot, which opens a question
        var cell = shop.inventory.uiItemList.GetItemCells().First(static cell => NotificationHelper.CanPlaceOnCollections(cell.runtimeItemData!));
        var isItemPlaced = shop.GetSlots()[2].PutCellIfAccepted(cell);
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);

        // updates the slots while the question is open. A loading screen must not appear, because it would block taps
        var update = ReloadSlots(shop);
        Assert.False(IsLoadingScreenShown);
        WaitForTask(update);
        Assert.All(countdowns, static countdown => Assert.True(countdown.pauseTime));
        RunSeconds(1);

        // the back key answers the question with no. The countdowns must then continue
        GoBack();
        Assert.False(WaitForTask(isItemPlaced));
        Assert.All(countdowns, static countdown => Assert.False(countdown.pauseTime));
    }

    [Fact]
    public void Double_tap_in_the_item_list_does_not_select_the_next_item()
    {
        var shop = StartInPawnshop();
        var list = shop.inventory.uiItemList;
        var acceptedTaps = 0;
        EventManager.Instance.AddListener<OnItemCellClicked>(_ => acceptedTaps++);

        // taps an item, which leaves the list. The next item takes its place
        var cell = list.GetItemCells().First(IsSingleItemWithoutCollection);
        var position = cell.Rect.WorldBounds.Centre;
        World.TapAt(position);
        RunUntil(() => !list.GetItemCells().Contains(cell) && !IsLoadingScreenShown);

        // a second tap immediately afterwards must not select the next item
        StepWorld(2);
        World.TapAt(position);
        StepWorld(2);
        Assert.Equal(1, acceptedTaps);

        // a tap after a second must select it
        RunSeconds(1);
        World.TapAt(position);
        StepWorld(2);
        Assert.Equal(2, acceptedTaps);
    }

    /// <summary>Returns true if an item leaves the list at once when the player taps it. A stack would stay there, and an item that a collection needs would
    /// open a question first.</summary>
    static bool IsSingleItemWithoutCollection(ItemCell cell)
    {
        var hasCard = cell.itemUI is not null;
        return cell.runtimeItemData!.Definition.collectionsData.Length == 0 && cell.StackSize == 1 && hasCard;
    }

    [Fact]
    public void Back_key_or_leaving_the_pawnshop_cancels_the_question_before_a_sale()
    {
        var shop = StartInPawnshop();
        AssertSaleQuestionIsCancelledBy(GoBack, shop);
        AssertSaleQuestionIsCancelledBy(shop.Close, shop);
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Asks the player whether to sell an item that a collection needs. The action must answer this question with no.</summary>
    void AssertSaleQuestionIsCancelledBy(Action action, PawnshopBuildingMenu shop)
    {
        var isSaleConfirmed = shop.CollectionCheck(isRepeated: false);
        RunUntil(() => shop.dialogTransition.hasEntered);
        RunSeconds(0.5f);
        Assert.False(isSaleConfirmed.IsCompleted);

        action();
        Assert.False(WaitForTask(isSaleConfirmed));
    }

    [Fact]
    public void Random_taps_in_the_pawnshop_neither_lose_nor_duplicate_items()
    {
        var random = new Random(3);
        var shop = StartInPawnshop();
        var initialItemIds = GetOwnedItemIds();
        var soldItemCount = 0;
        EventManager.Instance.AddListener<OnPawnshopItemSold>(_ => soldItemCount++);

        // lets buyers come for the first two items, so that the player can sell them at once
        foreach (var slot in shop.GetSlots().Take(2).ToArray())
            PayForNextBuyer(shop, slot);

        for (var round = 0; round < 100; round++)
            TapRandomButtons(shop, random);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSeconds(5);

        // each item must still exist once, except for those that were sold
        var remainingItemIds = GetOwnedItemIds();
        Assert.Distinct(remainingItemIds);
        Assert.Empty(remainingItemIds.Except(initialItemIds));
        Assert.Equal(initialItemIds.Length - soldItemCount, remainingItemIds.Length);
        Assert.True(soldItemCount > 0, "nothing was sold");
    }

    /// <summary>Closes an open popup, taps one to three buttons quickly, and then waits for a short time, or sometimes for a long time.</summary>
    void TapRandomButtons(PawnshopBuildingMenu shop, Random random)
    {
        if (Pages.HasPopupOpen)
            GoBack();
        for (var tapsLeft = random.Next(1, 4); tapsLeft > 0; tapsLeft--)
        {
            World.Tap(new Vector3(ChooseRandomButton(shop, random).Rect.WorldBounds.Centre, 0));
            StepWorld(random.Next(2, 4));
        }

        var waitsLong = random.Next(5) == 0;
        RunSteps(waitsLong ? 400 : random.Next(1, 20));
    }

    /// <summary>Returns a random button of the shop, and often one that leads to a sale. Never returns a button that leads to another page.</summary>
    Button ChooseRandomButton(PawnshopBuildingMenu shop, Random random)
    {
        var acceptOfferButton = shop.offerPopup.acceptOfferButton.button;
        var buttons = shop.Object.GetAllInBranch<Button>().FindAll(button => IsUsable(button) && !LeadsToOtherPage(button));
        if (buttons.Count == 0)
            return acceptOfferButton; // a tap at its position hits whatever is there

        // prefers the buttons that lead to a sale in half of the cases
        var sellingButtons = buttons.FindAll(LeadsToSale);
        var choosesSellingButton = sellingButtons.Count > 0 && random.Next(2) == 0;
        var possibleButtons = choosesSellingButton ? sellingButtons : buttons;
        return possibleButtons[random.Next(possibleButtons.Count)];

        bool IsUsable(Button button)
        {
            var isOnScreen = button.Rect.WorldBounds.Centre.X < World.Ui.ScreenSizeInPixels.X;
            return isOnScreen && button is { CanBeTapped: true, IsInteractable: true };
        }

        bool LeadsToOtherPage(Button button) =>
            button.Object == shop.upgradeButton || button.Object.Name == "leave" || button.Object.Get<LockedSlot>() is not null;

        bool LeadsToSale(Button button) => button == acceptOfferButton || shop.GetSlots().Exists(slot => slot.checkOfferButton.button == button);
    }

    [Fact]
    public void Minor_upgrade_shortens_the_pawnshop_waiting_times_immediately()
    {
        StartInPawnshop();

        // the waiting times are multiplied by this factor
        var oldTimeFactor = GameData.Pawnshop.timeBenefit;

        // upgrades the building while its page is open
        var building = Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        building.minorLevel++;
        Send(new OnUpgradeMinorBuilding(building));
        Assert.True(GameData.Pawnshop.timeBenefit < oldTimeFactor);
    }
}
