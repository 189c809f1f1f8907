using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Plays several auctions with a full storage of collection items, and checks which questions the game asks before items are sold.</summary>
public sealed class ItemQuestionTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>The popup that asks whether the player wants to leave items behind.</summary>
    const string LeaveQuestionPopup = "IN_HAUL_CONFIRMATION";

    /// <summary>The texts with which this popup asks about items that a collection needs, or a collection of the big five.</summary>
    const string CollectionQuestion = "haul_collection_item", BigFiveQuestion = "haul_BF_item";

    /// <summary>True once the player has sold an item that a collection needs. The pawnshop then no longer asks before it buys such items.</summary>
    bool hasConfirmedSale;

    /// <summary>True if the game has asked in this auction whether the player wants to leave an item behind that a collection needs.</summary>
    bool wasAskedAboutCollections;

    /// <summary>How often the auctions have led to the situations that this class tests.</summary>
    int questionCount, surplusItemCount, automaticChoiceCount;

    /// <summary>Returns whether a collection needs this item now, or later, when the player completes the collection again.</summary>
    static bool IsNeededByCollection(RuntimeItemData item) => GameData.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

    /// <summary>Returns whether a collection still has an empty slot for this item.</summary>
    static bool FitsInEmptySlot(RuntimeItemData item) => GameData.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);

    /// <summary>Returns whether an item belongs to a collection that has no empty slot for it any more.</summary>
    static bool IsSurplus(RuntimeItemData item) => item.Definition.HasCollection() && !FitsInEmptySlot(item);

    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    DraggableItemScrollView InventoryList => Shop.inventory.uiItemList.optionalItemScrollView;

    static List<string> StoredItemIds => Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);

    [Fact]
    public void Leaving_the_haul_asks_only_about_items_that_a_collection_still_needs()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // these methods check and count the situations that occur in the auctions
        EventManager.Instance.AddListener<OnItemsWon>(_ => CheckAutomaticChoice());
        EventManager.Instance.AddListener<TriggerOpenPopup>(CheckLeaveQuestion);
        EventManager.Instance.AddListener<OnHaulFinished>(_ => CheckItemsLeftBehind());
        for (var auction = 0; auction < 3; auction++)
        {
            // wins all units, and brings the items home
            var oldItemIds = StoredItemIds;
            EnterAuction("coast_5");
            PlayUntilBackInCity(wantsUnit: static _ => true);
            RunUntil(static () => !AuctionReportSender.HasUnsentReport);
            var newItemIds = StoredItemIds.Except(oldItemIds).ToList();
            Assert.NotEmpty(newItemIds);
            AssertPawnshopShowsNewItemsFirst(newItemIds);

            // makes room in the storage for the next auction
            UseAllItems(newItemIds);
        }

        // each situation must have occurred, because the methods would have checked nothing otherwise
        Assert.NotEqual(0, questionCount);
        Assert.NotEqual(0, surplusItemCount);
        Assert.NotEqual(0, automaticChoiceCount);
    }

    /// <summary>If the player quits now, the game chooses the items that come home. It must prefer those that a collection needs.</summary>
    void CheckAutomaticChoice()
    {
        var itemsToTakeHome = GameData.Haul.GetItemsToTakeHome().ToList();
        var neededItems = GameData.Haul.allItems.FindAll(FitsInEmptySlot);

        // the game may only choose an unneeded item if it has also chosen one of each needed kind
        var hasChosenUnneededItem = itemsToTakeHome.Exists(static item => !FitsInEmptySlot(item));
        if (hasChosenUnneededItem)
            Assert.All(neededItems, needed => Assert.Contains(itemsToTakeHome, item => item.itemConfigId == needed.itemConfigId));

        // counts how often the game really had a choice
        var leavesItemsBehind = itemsToTakeHome.Count < GameData.Haul.allItems.Count;
        if (leavesItemsBehind && neededItems.Count > 0)
            automaticChoiceCount++;
    }

    /// <summary>If the popup that opens asks about items that a collection needs, checks that these items are really needed.</summary>
    void CheckLeaveQuestion(TriggerOpenPopup open)
    {
        if (open.targetPopup != LeaveQuestionPopup)
            return;

        var controller = World.Scenes.Find<HaulController>()!;
        wasAskedAboutCollections = controller.LeaveQuestionText.key is CollectionQuestion or BigFiveQuestion;
        if (wasAskedAboutCollections)
            Assert.All(controller.ItemsToAskAbout, static item => Assert.True(FitsInEmptySlot(item)));
    }

    /// <summary>The question only makes sense if an unneeded item is on the car, in the place of one that a collection needs.</summary>
    void CheckItemsLeftBehind()
    {
        var itemsLeftBehind = GameData.Haul.GetItemsNotOnCar();
        var isNeededItemLeftBehind = itemsLeftBehind.Exists(FitsInEmptySlot);
        var isUnneededItemOnCar = GameData.Haul.carItems.Exists(static item => !FitsInEmptySlot(item));
        Assert.Equal(isNeededItemLeftBehind && isUnneededItemOnCar, wasAskedAboutCollections);

        surplusItemCount += itemsLeftBehind.Count(IsSurplus);
        if (wasAskedAboutCollections)
            questionCount++;

        // the next auction begins without a question
        wasAskedAboutCollections = false;
    }

    /// <summary>Checks that the pawnshop's list begins with the new items, and that it is still scrolled as far after a visit to the city.</summary>
    void AssertPawnshopShowsNewItemsFirst(List<string> newItemIds)
    {
        EnterPawnshop();
        Assert.Equal(0, InventoryList.scrollRect.ScrollOffset.X);

        // the new items may have any order among themselves
        var firstItemIds = InventoryList.myItems.Take(newItemIds.Count).Select(static cell => cell.runtimeItemData!.playerItemId);
        Assert.Equal(newItemIds.Order(), firstItemIds.Order());

        // scrolls the list, and leaves the pawnshop for a moment
        const float scrollOffset = 700;
        InventoryList.scrollRect.ScrollOffset = new(scrollOffset, 0);
        GoBackToCity();
        EnterPawnshop();
        Assert.Equal(scrollOffset, InventoryList.scrollRect.ScrollOffset.X);
        GoBackToCity();
    }

    [Fact]
    public void Full_car_leaves_without_confirmation_after_a_popup_about_missing_space()
    {
        const string noPopup = "";
        StartInCity();
        GiveMoneyAndEnergy();

        // wins all units, and goes on to the page where the player loads the car
        EnterAuction("coast_5");
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);
        RunSeconds(2.5f);
        var controller = World.Scenes.Find<HaulController>()!;
        FillCarWithUnneededItems(controller);
        var storedItems = Player.playerInventory.itemsData.ToList();
        AssertCarLosesItemWhenStorageIsFull(controller, storedItems);

        // after the question about leaving, only the second tap on an item left behind must open another popup, which offers a trailer
        var itemLeftBehind = GameData.Haul.GetItemsNotOnCar()[^1];
        Assert.Equal(LeaveQuestionPopup, GetPopupAfter(controller.TryToLeaveHaul));
        Assert.Equal(noPopup, GetPopupAfter(TapItemLeftBehind));
        Assert.Equal(HaulCarSlotsIAPView.PageName, GetPopupAfter(TapItemLeftBehind));

        // if the player can't rent a trailer with an ad any more today, the game must offer a larger car instead
        UseUpAdForTrailer();
        Assert.Equal(HaulCarUpgradePopup.PageName, GetPopupAfter(TapItemLeftBehind));

        // the player now knows that the car is full, so it must leave without a question
        Assert.Equal(noPopup, GetPopupAfter(controller.TryToLeaveHaul));
        RunUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice);

        // fills the storage just before the sale; the game must show the item that no longer fits before it sells it
        RunSeconds(1);
        FillStorageWithItemFromBox(storedItems);
        World.Scenes.Find<HaulChoiceView>()!.ChooseNormal();
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Haul);

        void TapItemLeftBehind() => controller.OnItemClicked(itemLeftBehind);
    }

    /// <summary>Loads the items that no collection needs first, so that needed ones stay behind.</summary>
    static void FillCarWithUnneededItems(HaulController controller)
    {
        var unneededItemsFirst = GameData.Haul.allItems.OrderBy(IsNeededByCollection).ToArray();
        foreach (var item in unneededItemsFirst)
            if (GameData.Haul.HasSpaceOnCar)
                controller.OnItemClicked(item);
    }

    /// <summary>Fills the storage with an item from a box. The item that was loaded last must then leave the car, because it no longer fits into the storage.
    /// Afterwards, removes the item from the box, and loads the other one again.</summary>
    static void AssertCarLosesItemWhenStorageIsFull(HaulController controller, List<RuntimeItemData> storedItems)
    {
        var slotCount = Player.playerInventory.itemsLimitCount;
        var lastLoadedItem = GameData.Haul.carItems[^1];
        FillStorageWithItemFromBox(storedItems);
        Assert.False(GameData.Haul.IsItemOnCar(lastLoadedItem));

        Player.playerInventory.UpdateValues(new() { itemsLimitCount = slotCount, itemsData = storedItems });
        controller.OnItemClicked(lastLoadedItem);
    }

    /// <summary>Adds an item to the storage, so that one of the items on the car no longer fits into it.</summary>
    static void FillStorageWithItemFromBox(List<RuntimeItemData> storedItems)
    {
        // without the new item, the storage would have just enough slots for all items on the car
        var slotCount = storedItems.Count + GameData.Haul.carItems.Count;
        var itemFromBox = new RuntimeItemData { playerItemId = "out of a box" };
        Player.playerInventory.UpdateValues(new() { itemsLimitCount = slotCount, itemsData = [.. storedItems, itemFromBox] });

        // with this event, the game checks whether the items on the car still fit
        Send(new OnPlayerDataChanged());
    }

    /// <summary>Marks today's ad for renting a trailer as already watched.</summary>
    static void UseUpAdForTrailer()
    {
        var trailerAd = GameData.AdsState.GetRewardedAdState(AdLocationIds.TrailerRental)!;
        trailerAd.stock = 0;
        trailerAd.nextAvailableOn = DateTime.MaxValue;
        trailerAd.resetDateTime = DateTime.MaxValue;
    }

    /// <summary>Returns the name of the popup that an action opens, and closes it. The name is empty if the action opens none.</summary>
    string GetPopupAfter(Action action)
    {
        action();
        RunSeconds(1);
        var popup = Pages.GetCurrentPopup();
        if (Pages.HasPopupOpen)
            GoBack();
        return popup;
    }

    /// <summary>Enters the pawnshop directly, and waits until the player can use it.</summary>
    void EnterPawnshop()
    {
        EnterBuilding(BuildingType.PAWNSHOP);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);

        // waits until the list of items has opened
        RunSeconds(2.5f);
    }

    /// <summary>Uses each of these items: cleans or repairs it, places it in a collection, or sells it.</summary>
    void UseAllItems(List<string> itemIds)
    {
        var usedItemIds = new HashSet<string>();
        while (FindUnusedItem() is { } item)
        {
            // if the player has several equal items, the game may use another one of them
            var usedItemId = UseItem(item);
            Assert.True(usedItemIds.Add(usedItemId), $"{item.itemConfigId} was used twice");
        }

        RuntimeItemData? FindUnusedItem() =>
            Player.playerInventory.itemsData.Find(item => itemIds.Contains(item.playerItemId) && !usedItemIds.Contains(item.playerItemId));
    }

    /// <summary>Uses an item according to its state. Returns the id of the item used, which may be another one of the same kind.</summary>
    string UseItem(RuntimeItemData item)
    {
        if (item.state == ItemState.DIRTY)
            return CleanItem(item);
        if (item.state == ItemState.BROKEN)
            return RepairItem(item);
        return GameData.Collections.HasEmptySlotForKind(item.itemConfigId) ? PlaceInCollection(item) : SellInPawnshop(item);
    }

    string CleanItem(RuntimeItemData item) => ProcessInWorkshop<CleaningController>(BuildingType.CLEANING, item,
        getMachine: static menu => menu.Machines[0],
        getCollectButton: static menu => menu.cleaningCollectItemView.collectItemButton);

    string RepairItem(RuntimeItemData item) => ProcessInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP, item,
        getMachine: static menu => menu.Machines[0],
        getCollectButton: static menu => menu.resultView.collectItemButton,
        onItemChosen: ChooseBestChance);

    /// <summary>Taps an item in the list. If the list contains several equal items, it taps the first.</summary>
    void TapItem(DraggableItemScrollView list, RuntimeItemData item)
    {
        var cell = list.myItems.First(itemCell => itemCell.runtimeItemData!.playerItemId == item.playerItemId);

        // scrolls the list until the item is visible, with some space to the left of it
        const float spaceBeforeItem = 300;
        var scrollOffset = Math.Max(0, cell.Rect.AnchoredPosition.X - spaceBeforeItem);
        list.scrollRect.ScrollOffset = new(scrollOffset, 0);

        // waits until the list stands still, because a tap on a moving list only stops it
        RunSeconds(1);
        Press(cell);
    }

    /// <summary>Cleans or repairs an item. Pays gems, so that the machine finishes at once.</summary>
    /// <param name="onItemChosen">Called when the item is in the machine. Answers what the workshop asks before it begins.</param>
    /// <returns>The id of the item that the machine has processed.</returns>
    string ProcessInWorkshop<T>(BuildingType building, RuntimeItemData usedItem, Func<T, WorkshopSlotController> getMachine,
        Func<T, ButtonUI> getCollectButton, Action<T>? onItemChosen = null)
        where T : ItemSlotsMenu
    {
        EnterBuilding(building);
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.IsActiveInHierarchy: true });
        RunSeconds(2.5f);
        var menu = World.Scenes.Find<T>()!;
        var machine = getMachine(menu);

        // puts the item into the machine; of several equal items, the machine may get another one
        TapItem(menu.inventory.uiItemList.optionalItemScrollView, usedItem);
        onItemChosen?.Invoke(menu);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        var processedItemId = machine.slotDropItem.GetItemCell()!.runtimeItemData!.playerItemId;

        // pays gems for the remaining time
        RunSeconds(1.5f);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSteps(40);

        // takes the item out of the machine, and closes the page that shows it
        Press(machine.readyButton.button);
        RunUntil(() => getCollectButton(menu).button is { IsInteractableInHierarchy: true, CanBeTapped: true });
        RunSeconds(1);
        Press(getCollectButton(menu).button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);

        // the item must now be clean and undamaged
        Assert.Equal(ItemState.NORMAL, Player.playerInventory.itemsData.Find(item => item.playerItemId == processedItemId)!.state);
        RunSeconds(1.5f);
        GoBackToCity();
        return processedItemId;
    }

    /// <summary>Chooses the last of the offered repairs, which is the most likely to succeed.</summary>
    void ChooseBestChance(RepairShopController menu)
    {
        RunUntil(() => menu.chanceOfSuccessView.page.isPageEnabled);
        RunSeconds(1.5f);
        Press(menu.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
    }

    /// <summary>Places an item in the collection to which it belongs. Of several equal items, the game may use another one.</summary>
    /// <returns>The id of the item that is now in the collection.</returns>
    string PlaceInCollection(RuntimeItemData placedItem)
    {
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(static () => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;
        var itemIdsBefore = StoredItemIds;

        // opens the collection to which the item belongs
        menu.JumpTo(placedItem.itemConfig!);
        RunSeconds(1);
        Press(menu.GetCollectionView(placedItem.Definition.GetCollection()!.collectionId)!.GetCollectionButton());

        // each kind of item has a slot in the collection, with a button that fills it
        RunUntil(() => FindFillButton()?.IsActiveInHierarchy == true);
        RunSeconds(1);
        Press(FindFillButton()!.GetInBranch<Button>()!);
        RunUntil(() => StoredItemCount < itemIdsBefore.Count);
        RunSteps(400);
        while (!IsCityIdle)
            GoBack();

        // the item is no longer in the storage
        return itemIdsBefore.Except(StoredItemIds).Single();

        SceneObject? FindFillButton() => menu.GetPinCollection(placedItem.itemConfigId)?.GetAddItemObject();
    }

    /// <summary>Sells an item in the pawnshop.</summary>
    /// <returns>The id of the sold item, which may be another one of the same kind.</returns>
    string SellInPawnshop(RuntimeItemData item)
    {
        EnterPawnshop();
        AcceptWaitingOffers();
        var slot = PutOnCounter(item);
        var soldItemId = slot.pawnshopSlotData.item!.playerItemId;

        // calls a buyer at once, and accepts the offer
        slot.DoHurryUp();
        RunUntil(() => slot.GetOfferData() is { HasBuyer: true });
        WaitForTask(Shop.AcceptOffer(slot, slot.GetOfferData()!));
        Assert.DoesNotContain(soldItemId, StoredItemIds);
        RunSeconds(1);
        GoBackToCity();
        return soldItemId;
    }

    /// <summary>
    /// Taps an item in the pawnshop, which puts it on the counter. If a collection needs the item, the pawnshop must ask first, unless the player has already
    /// agreed once.
    /// </summary>
    /// <returns>The slot on the counter in which the item lies.</returns>
    SlotPawnshop PutOnCounter(RuntimeItemData item)
    {
        TapItem(InventoryList, item);
        RunUntil(() => IsAskingAboutImportantItem() || FindSlot() is not null);
        var mustAsk = IsNeededByCollection(item) && !hasConfirmedSale;
        Assert.Equal(mustAsk, IsAskingAboutImportantItem());

        // by then, the popup has opened completely
        RunSteps(40);
        if (mustAsk)
            RefuseAndThenConfirmSale(item);
        RunUntil(() => FindSlot() is not null);
        return FindSlot()!;

        SlotPawnshop? FindSlot() => Shop.GetSlots().Find(slot => slot.pawnshopSlotData.item?.itemConfigId == item.itemConfigId);
    }

    /// <summary>Answers the question about an item that a collection needs with no, which must keep the item. Then tries to sell it again, and answers with
    /// yes.</summary>
    void RefuseAndThenConfirmSale(RuntimeItemData soldItem)
    {
        AnswerImportantItemQuestion("important_no");
        Assert.Contains(soldItem, Player.playerInventory.itemsData);

        TapItem(InventoryList, soldItem);
        RunUntil(IsAskingAboutImportantItem);
        RunSteps(40);
        AnswerImportantItemQuestion("important_yes");
        hasConfirmedSale = true;
    }

    static bool IsAskingAboutImportantItem() => Pages.IsTopPopup(ImportantItemConfirmationView.PageName);

    void AnswerImportantItemQuestion(string buttonName)
    {
        var buttons = World.Scenes.Find<ImportantItemConfirmationView>()!.Object.GetAllInBranch<ButtonUI>();
        Press(buttons.First(button => button.Object.Name == buttonName).button);
        RunSeconds(1);
    }

    /// <summary>Sells the items for which a buyer has already come, so that slots become free.</summary>
    void AcceptWaitingOffers()
    {
        foreach (var slot in Shop.GetSlots())
            if (slot.GetOfferData() is { HasBuyer: true } offer)
            {
                WaitForTask(Shop.AcceptOffer(slot, offer));
                RunSeconds(1);
            }
    }
}
