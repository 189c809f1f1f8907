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
        var cell = list.GetItemCells().First(cell => cell.runtimeItemData!.itemConfigId == itemConfigId && cell.draggableItem is { IsOutsideList: false });

        // scrolls the list, so that the item is visible, at most 300 units from the left end
        var scrollOffset = Math.Max(0, cell.Rect.AnchoredPosition.X - 300);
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
        var expectedModelName = building.buildingSaveData!.GetBuildingData()!.addressableId;
        Assert.Equal(expectedModelName, building.modelComponent!.buildingModel.Get<ModelView>()!.ModelName);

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

        // waits for the first buyer, and accepts the offer; this must be possible within three minutes after the start
        var slot = Shop.GetSlots()[0];
        RunUntil(() => slot.HasBuyer && slot.characterGroup.hasEntered);
        AcceptOffer(slot);
        Assert.InRange(World.Time.UnscaledSeconds - startTime, 0, 180);

        // waits in the city for the buyer of a second item, who must be in the shop when the player returns
        PutOnCounter("potted_cactus");
        GoBackToCity();
        var buyerArrivalTime = PawnshopSlots[0].offer!.endTime;
        RunUntil(() => GameTimeController.GetServerCurrentTime() > buyerArrivalTime);
        EnterPawnshop();
        Assert.True(Shop.GetSlots()[0].HasBuyer);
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

        // waits in the city until another buyer with a new offer has replaced the first one; the badge must then appear
        var seenOfferId = PawnshopSlots[0].offer!.offerId;
        RunUntil(() => PawnshopSlots[0].offer!.offerId != seenOfferId);
        RunSeconds(1);
        Assert.Equal(NotificationIndicatorType.PAWNSHOP_OFFER, badge.LargeBadgeType);
    }
}

/// <summary>Tests the pawnshop while several things happen at the same moment, such as taps, late responses and the end of waiting times.</summary>
public sealed class PawnshopTimingTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    PawnshopBuildingMenu EnterPawnshop()
    {
        // keeps the popup in which the player can hire a manager from opening during the test
        ManagerController.PostponePopup("pawnshop", GameTimeController.GetServerCurrentTime().AddDays(1));
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        RunSeconds(2);
        return World.Scenes.Find<PawnshopBuildingMenu>()!;
    }

    /// <summary>Returns the sorted ids of all items in the player's inventory and on the counter.</summary>
    static string[] GetOwnedItemIds()
    {
        var itemsOnCounter = GameData.Pawnshop.Slots.Where(static slot => slot.HasItem).Select(static slot => slot.item!);
        var items = Player.playerInventory.itemsData.Concat(itemsOnCounter);
        return [.. items.Select(static item => item.playerItemId).Order(StringComparer.Ordinal)];
    }

    /// <summary>Returns an item that belongs to no collection. The player can sell it without a question.</summary>
    static RuntimeItemData FindItemWithoutCollection() => Player.playerInventory.itemsData.First(static item => item.Definition.collectionsData.Length == 0);

    /// <summary>Sends the request that puts an item into a slot on the counter.</summary>
    static Task PutItemIntoSlot(PawnshopBuildingMenu shop, int slotNumber, RuntimeItemData item) => shop.SetRequestPostAddItemPawnshop(slotNumber, item);

    /// <summary>Pays gems so that the next buyer of a slot's item arrives at once.</summary>
    void PayForNextBuyer(PawnshopBuildingMenu shop, SlotPawnshop slot) => WaitForTask(shop.DoHurryUp(slot, paysWithAd: false));

    [Fact]
    public void Item_card_dropped_on_the_counter_does_not_cover_the_scout_button()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();

        // drags an item that a collection needs to the counter
        var list = shop.inventory.uiItemList.optionalItemScrollView;
        var cell = list.myItems.First(IsNeededByCollection);
        list.ScrollToCell(cell);
        RunSeconds(1);
        var wayToSlot = shop.GetEmptySlot()!.Rect.WorldBounds.Centre - cell.Rect.WorldBounds.Centre;
        Drag(cell, wayToSlot);

        // answers the first question: the player wants to sell the item although a collection needs it
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        World.Scenes.Find<ImportantItemConfirmationView>()!.Confirm();
        Send(new TriggerClosePopup());

        // then the scout appears with another question
        var scoutButton = shop.scoutDialog.redirectButton.button;
        RunUntil(() => scoutButton.CanBeTapped);
        RunSteps(40);

        // lets the item's card catch taps. The player must still be able to tap the scout's button, because the card doesn't cover it
        cell.Object.Get<CanvasGroup>()!.CatchesTouches = true;
        Assert.True(scoutButton.CanBeTapped);

        static bool IsNeededByCollection(ItemCell itemCell) => itemCell.runtimeItemData is { state: ItemState.NORMAL } item
            && item.Definition.IsTradable() && GameData.Collections.CheckAnyCollectionSaveNeedItemByItemConfigId(item.itemConfigId);
    }

    [Fact]
    public void Network_faults_neither_lose_nor_duplicate_pawnshop_items_or_coins()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        AssertGlassDomesCoverUnownedSlots(shop);

        // The button that shortens the wait disappears when a buyer arrives, and the button for the offer must appear at the same position.
        // A late tap then spends no gems.
        var slot = shop.GetSlots()[2];
        Assert.Equal(slot.checkOfferButton.Object.Rect!.WorldBounds.Centre, slot.adHurryUpButton.Object.Rect!.WorldBounds.Centre);

        // sells three items, each with another kind of fault
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.ClosedBeforeResponse);
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.ClosedDuringResponse);
        SellItemDespiteFaults(shop, slot, FaultyProxy.Fault.NoResponse);
        RunSeconds(1.5f);

        // the offers for another item can be opened, replaced and accepted although other things happen at the same time
        slot = shop.GetSlots().First(static slot => slot.pawnshopSlotData.HasItem);
        PayForNextBuyer(shop, slot);
        RunSeconds(1.5f);
        OpenOfferDuringUpdate(shop, slot);
        ReplaceExpiredOffer(shop, slot);
        AcceptOfferWhileOtherBuyerArrives(shop, slot);
        GoBackToCity();
    }

    /// <summary>Checks that there is a glass dome for each slot on the counter that the player doesn't own.</summary>
    void AssertGlassDomesCoverUnownedSlots(PawnshopBuildingMenu shop)
    {
        var unownedSlotCount = shop.slotRow.SlotsParent.Children.Count(IsVisibleUnownedSlot);
        var domeCount = World.Scenes.FindAll<ModelView>().Count(static model => model.ModelName == "pawn_dome");
        Assert.Equal(unownedSlotCount, domeCount);

        static bool IsVisibleUnownedSlot(SceneObject slotObject)
        {
            // the player can buy, rent or unlock such a slot; slots of the player have none of these components
            var transition = slotObject.Get<PurchasableSlot>()?.slotTransition
                ?? slotObject.Get<RentSlot>()?.slotTransition
                ?? slotObject.Get<LockedSlot>()?.slotTransition;
            return transition is { hasEntered: true };
        }
    }

    /// <summary>Puts an item on the counter, pays for a buyer and sells the item. Each of the three requests suffers the same network fault.</summary>
    void SellItemDespiteFaults(PawnshopBuildingMenu shop, SlotPawnshop slot, FaultyProxy.Fault fault)
    {
        var itemIds = GetOwnedItemIds();
        var wallet = Player.playerWallet;

        // puts a common item on the counter; the player must still own the same items as before
        var item = Player.playerInventory.itemsData.First(static item => item.Definition is { collectionsData.Length: 0, rarity: Rarity.COMMON });
        Proxy.NextFaults.Enqueue(fault);
        PutItemIntoSlot(shop, slot.slotNumber, item).Forget();
        RunUntil(() => slot.pawnshopSlotData.item?.playerItemId == item.playerItemId);
        Assert.Equal(itemIds, GetOwnedItemIds());

        // pays for a buyer at once; for a common item, this costs one gem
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

    /// <summary>Updates all slots while the offer's button is pressed. The tap must still count.</summary>
    void OpenOfferDuringUpdate(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        var buttonPosition = slot.checkOfferButton.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new(InputKind.PointerDown, buttonPosition));
        StepWorld(2);
        WaitForTask(shop.OnUpdatePawnshop());
        World.Input.AddEvent(new(InputKind.PointerUp, buttonPosition));
        RunSeconds(1.5f);
        Assert.True(shop.offerPopup.transition.hasEntered);
    }

    /// <summary>Lets the open offer expire, and pays for the next one. The popup must then show this next offer.</summary>
    void ReplaceExpiredOffer(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        // the buyer leaves while the player spends ten minutes in the settings
        var popup = shop.offerPopup;
        var expiredOfferId = slot.GetOfferData()!.offerId;
        SpendTimeInSettings(TimeSpan.FromMinutes(10));
        RunSeconds(1);

        // pays in the popup, so that the next buyer comes at once
        Press(popup.hurryUpButton);
        RunUntil(() => slot.GetOfferData()!.offerId != expiredOfferId);
        RunSeconds(1.5f);

        // the popup must show the price of the next offer, with a coin before it, and the time at which this offer ends
        var nextOffer = slot.GetOfferData()!;
        Assert.True(popup.transition.hasEntered);
        Assert.Equal($"<sprite=0> {HelperConvertAndFormat.FormatNumber(nextOffer.value!.Value)}", popup.offerValueText.Content);
        Assert.Equal(nextOffer.endTime, popup.offerTimer.GetEndDateTime());
    }

    /// <summary>Lets buyers arrive at another slot while an offer is open. The player must still be able to accept the offer.</summary>
    void AcceptOfferWhileOtherBuyerArrives(PawnshopBuildingMenu shop, SlotPawnshop slot)
    {
        // the first buyer arrives while the settings are open above the offer; the settings must stay open
        var otherSlot = shop.GetSlots().First(counterSlot => counterSlot != slot && counterSlot.pawnshopSlotData.HasItem);
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        LetBuyerArriveAtOtherSlot();
        RunSeconds(1);
        Assert.Equal(PopupSettings.PageName, Pages.GetCurrentPopup());
        GoBack();
        RunSeconds(1);

        // the next one arrives just before a tap on "accept", which must still sell the item
        LetBuyerArriveAtOtherSlot();
        StepWorld(3);
        World.Tap(new(shop.offerPopup.acceptOfferButton.Rect.WorldBounds.Centre, 0));
        RunUntil(() => !slot.pawnshopSlotData.HasItem);
        RunSeconds(1);

        // ends the countdown to the slot's next buyer
        void LetBuyerArriveAtOtherSlot() => otherSlot.offerTimer.callback!();
    }

    /// <summary>Rents a slot for a day by watching an ad. Returns the shop and the number of slots that the player owns.</summary>
    (PawnshopBuildingMenu Shop, int OwnSlotCount) RentSlot()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var ownSlotCount = shop.GetSlots().Count;

        // reports that the player has watched the ad, after which the shop has one slot more
        var slotForRent = shop.slotsComponent.rentSlot!;
        slotForRent.OnFullAdWatchedCallback(new(slotForRent.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => shop.GetSlots().Count > ownSlotCount);
        return (shop, ownSlotCount);
    }

    /// <summary>Puts an item into the free slot that a tap on the item would choose.</summary>
    void PutItemIntoFreeSlot(PawnshopBuildingMenu shop) =>
        WaitForTask(PutItemIntoSlot(shop, shop.GetEmptySlot()!.slotNumber, FindItemWithoutCollection()));

    static bool HasNotificationForSlot(int slotNumber) => GameData.Get<RuntimeLocalNotificationScriptable>().Data
        .GetLocalNotification(LocalNotificationType.PAWNSHOP_NEW_OFFER, $"{slotNumber}") is not null;

    [Fact]
    public void Expired_rented_pawnshop_slot_disappears_after_its_item_was_sold()
    {
        // puts an item into a rented slot, and stays away until the rent of one day has ended
        var (shop, ownSlotCount) = RentSlot();
        PutItemIntoFreeSlot(shop);
        RunSeconds(1.5f);
        GoBackToCity();
        SpendTimeInBackground(TimeSpan.FromHours(25));

        // lets the game schedule notifications at nearly the same time, so that each slot with an item has one
        GameData.Get<SettingsGlobalGameplayScriptable>().Data.localNotification.cooldownHours = 0;

        // the rented slot must still be there, because its item isn't sold yet
        shop = EnterPawnshop();
        var rentedSlot = shop.GetSlots()[^1];
        var rentedSlotNumber = rentedSlot.slotNumber;
        Assert.True(HasNotificationForSlot(rentedSlotNumber));

        // the notification must disappear when the item is sold
        WaitForTask(shop.AcceptOffer(rentedSlot, rentedSlot.GetOfferData()!));
        RunSteps(2);
        Assert.False(HasNotificationForSlot(rentedSlotNumber));

        // fills the last free slot of the player. The rented slot must not be there any more
        PutItemIntoFreeSlot(shop);
        Assert.Equal(ownSlotCount, shop.GetSlots().Count);
        Assert.Null(shop.GetEmptySlot());
    }

    [Fact]
    public void Item_placed_in_a_rented_slot_as_it_expires_is_not_lost()
    {
        var (shop, ownSlotCount) = RentSlot();
        RunSeconds(1.5f);
        GoBackToCity();

        // enters the pawnshop a few minutes before the rent of one day ends, and lets it end there. The page still shows the rented slot
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        shop = EnterPawnshop();
        Clock.Advance(TimeSpan.FromMinutes(12));

        // at the same time, puts an item into one of the player's own slots, and another one into the rented slot
        var freeSlots = shop.GetSlots().FindAll(static slot => slot.IsFree);
        var (ownSlot, rentedSlot) = (freeSlots[0], freeSlots[^1]);
        var itemIds = GetOwnedItemIds();
        var itemsWithoutCollection = Player.playerInventory.itemsData.FindAll(static item => item.Definition.collectionsData.Length == 0);
        var fillingOwnSlot = PutItemIntoSlot(shop, ownSlot.slotNumber, itemsWithoutCollection[0]);
        var fillingRentedSlot = PutItemIntoSlot(shop, rentedSlot.slotNumber, itemsWithoutCollection[1]);
        WaitForTask(Task.WhenAll(fillingOwnSlot, fillingRentedSlot));

        // the rented slot must be gone, and the player must still own both items
        Assert.Equal(ownSlotCount, shop.GetSlots().Count);
        Assert.Equal(itemIds, GetOwnedItemIds());
    }

    [Fact]
    public void Pawnshop_item_that_the_server_does_not_accept_returns_to_the_inventory()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var itemIds = GetOwnedItemIds();

        // the response to the next request will be a pawnshop that doesn't contain the new item
        var unchangedPawnshop = new ResponsePostAddItemPawnshop { playerPawnshop = GameData.Pawnshop.playerPawnshop };
        Send(new TriggerMockRequestOneTime(EndpointType.PostPawnshopAddItem, GameJson.Serialize(unchangedPawnshop)));

        // tries to put an item into the third slot
        WaitForTask(PutItemIntoSlot(shop, slotNumber: 3, FindItemWithoutCollection()));
        RunSteps(5);

        // the item must be back in the inventory, and the slot must be empty
        Assert.Equal(itemIds, GetOwnedItemIds());
        Assert.False(shop.GetSlots()[2].IsOccupied());

        // the request has stopped the updates of the balances on the screen, which must be allowed again
        var areBalancesFrozen = GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateUpdatableFeedback;
        Assert.False(areBalancesFrozen);

        // if the storage is full, the player can't take an item off the counter either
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
        // stops rewards that fly over the screen (particles), and also changes of the balances there (updatables)
        var feedback = new GameUpdateResponseFeedbackData();
        feedback.SetStopAllGameUpdateFeedbacks(stop: true);

        // allows the flying rewards again. At first, both must still be stopped
        feedback.SetStopGameUpdateParticleFeedback(stop: false);
        Assert.True(feedback.stopGameUpdateParticleFeedback);
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);

        // two frames later, rewards can fly again, and only the balances are still stopped
        RunSteps(2);
        Assert.False(feedback.stopGameUpdateParticleFeedback);
        Assert.True(feedback.stopGameUpdateUpdatableFeedback);
    }

    [Fact]
    public void Pawnshop_countdowns_pause_while_an_item_confirmation_is_open()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();

        // drops an item that a collection needs on the third slot, which opens a question
        var cell = shop.inventory.uiItemList.GetItemCells().First(static cell => NotificationHelper.CanPlaceOnCollections(cell.runtimeItemData!));
        var isItemPlaced = shop.GetSlots()[2].ValidateDrop(cell);
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);

        // updates all slots while the question is open, which must not show a loading screen, because it would block taps
        var update = shop.OnUpdatePawnshop();
        Assert.False(World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
        WaitForTask(update);

        // the countdowns of the first two slots must stand still
        Assert.All(shop.GetSlots()[..2], static slot => Assert.True(slot.offerTimer.pauseTime));
        RunSeconds(1);

        // answers the question with the back key, so the player keeps the item, and the countdowns must continue
        GoBack();
        Assert.False(WaitForTask(isItemPlaced));
        Assert.All(shop.GetSlots()[..2], static slot => Assert.False(slot.offerTimer.pauseTime));
    }

    [Fact]
    public void Double_tap_in_the_item_list_does_not_select_the_next_item()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        var list = shop.inventory.uiItemList;
        var acceptedTaps = 0;
        EventManager.Instance.AddListener<OnItemCellClicked>(_ => acceptedTaps++);

        // taps an item, and waits until it has left the list and no loading screen blocks taps any more
        var cell = list.GetItemCells().First(IsSingleItemWithoutCollection);
        var position = new Vector3(cell.Rect.WorldBounds.Centre, 0);
        World.Tap(position);
        RunUntil(() => !list.GetItemCells().Contains(cell) && !World.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));

        // a second tap immediately afterwards must not select the item that has taken its place
        StepWorld(2);
        World.Tap(position);
        StepWorld(2);
        Assert.Equal(1, acceptedTaps);

        // a tap after a second counts again
        RunSeconds(1);
        World.Tap(position);
        StepWorld(2);
        Assert.Equal(2, acceptedTaps);

        // a stack would stay in the list, and an item that a collection needs would open a question first
        static bool IsSingleItemWithoutCollection(ItemCell cell)
        {
            var hasCard = cell.itemUI is not null;
            return cell.runtimeItemData!.Definition.collectionsData.Length == 0 && cell.StackSize == 1 && hasCard;
        }
    }

    [Fact]
    public void Back_key_or_leaving_the_pawnshop_cancels_the_question_before_a_sale()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var shop = EnterPawnshop();
        foreach (Action cancel in (Action[])[GoBack, shop.Close])
        {
            // asks whether to sell an item that a collection needs
            var canSellItem = shop.CollectionCheck(isRepeated: false);
            RunUntil(() => shop.dialogTransition.hasEntered);
            RunSeconds(0.5f);
            Assert.False(canSellItem.IsCompleted);

            // the answer must be no
            cancel();
            Assert.False(WaitForTask(canSellItem));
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
        var initialItemIds = GetOwnedItemIds();
        var soldItemCount = 0;
        EventManager.Instance.AddListener<OnPawnshopItemSold>(_ => soldItemCount++);

        // begins with buyers for the first two items
        foreach (var slot in shop.GetSlots().Take(2).ToArray())
            PayForNextBuyer(shop, slot);

        for (var round = 0; round < 100; round++)
            TapRandomButtons(shop, random);

        // each item must still exist once, except for those that were sold
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSeconds(5);
        var remainingItemIds = GetOwnedItemIds();
        Assert.Equal(remainingItemIds.Distinct().Count(), remainingItemIds.Length);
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
            return acceptOfferButton; // a tap at its position can hit whatever appears there

        // in half of the cases, chooses one of the buttons that lead to a sale, if there are any
        var sellingButtons = buttons.FindAll(LeadsToSale);
        var choosesSellingButton = sellingButtons.Count > 0 && random.Next(2) == 0;
        var possibleButtons = choosesSellingButton ? sellingButtons : buttons;
        return possibleButtons[random.Next(possibleButtons.Count)];

        bool IsUsable(Button button) => button is { CanBeTapped: true, IsInteractable: true }
            && button.Rect.WorldBounds.Centre.X < World.Ui.ScreenSizeInPixels.X;

        bool LeadsToOtherPage(Button button) =>
            button.Object == shop.upgradeButton || button.Object.Name == "leave" || button.Object.Get<LockedSlot>() is not null;

        bool LeadsToSale(Button button) => button == acceptOfferButton || shop.GetSlots().Exists(slot => slot.checkOfferButton.button == button);
    }

    [Fact]
    public void Minor_upgrade_shortens_the_pawnshop_waiting_times_immediately()
    {
        StartGame();
        WaitForCityAndClosePopups();
        EnterPawnshop();

        // upgrades the building while its page is open
        var building = Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        var oldTimeFactor = GameData.Pawnshop.timeBenefit;
        building.minorLevel++;
        Send(new OnUpgradeMinorBuilding(building));

        // the waiting times are multiplied by this factor
        var newTimeFactor = GameData.Pawnshop.timeBenefit;
        Assert.True(newTimeFactor < oldTimeFactor);
    }
}
