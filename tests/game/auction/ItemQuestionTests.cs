using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Plays several auctions with a full storage of collection items, and checks which questions the game asks before items are sold.</summary>
public sealed class ItemQuestionTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    bool hasConfirmedSale;

    static bool IsNeededByCollection(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

    /// <summary>Returns whether a collection still needs this item.</summary>
    static bool FitsInEmptySlot(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);

    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    DraggableItemScrollView InventoryList => Shop.inventory.uiItemList.optionalItemScrollView;

    [Fact]
    public void Leaving_the_haul_asks_only_about_items_that_a_collection_still_needs()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var (question, asked, unasked) = ("", 0, 0);
        EventManager.Instance.AddListener<TriggerOpenPopup>(open =>
        {
            if (open.targetPopup != "IN_HAUL_CONFIRMATION")
                return;
            var controller = World.Scenes.Find<HaulController>()!;
            question = controller.LeaveQuestionText.key;
            if (IsAboutCollections())
                Assert.All(controller.ItemsToAskAbout, static item => Assert.True(FitsInEmptySlot(item)));
        });
        // If the player quit now, the game would load the car by itself. It must choose items that a collection needs before any others.
        var chosen = 0;
        EventManager.Instance.AddListener<OnItemsWon>(_ =>
        {
            var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
            var itemsToTakeHome = haul.GetItemsToTakeHome().ToList();
            var (needed, itemConfigIds) = (haul.allItems.FindAll(FitsInEmptySlot), itemsToTakeHome.ConvertAll(static item => item.itemConfigId));
            Assert.True(itemsToTakeHome.TrueForAll(FitsInEmptySlot) || needed.TrueForAll(item => itemConfigIds.Contains(item.itemConfigId)));
            chosen += itemsToTakeHome.Count < haul.allItems.Count && needed.Count > 0 ? 1 : 0;
        });
        EventManager.Instance.AddListener<OnHaulFinished>(_ =>
        {
            var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
            var itemsLeftBehind = haul.GetItemsNotOnCar();
            // the game must only ask if an exchange helps: a collection needs an item left behind, but not every loaded one
            Assert.Equal(itemsLeftBehind.Exists(FitsInEmptySlot) && !haul.carItems.TrueForAll(FitsInEmptySlot), IsAboutCollections());
            asked += IsAboutCollections() ? 1 : 0;
            unasked += itemsLeftBehind.Count(static item => item.Definition.HasCollection() && !FitsInEmptySlot(item));
            question = "";
        });
        for (var auction = 0; auction < 3; auction++)
        {
            var before = Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);
            EnterAuction("coast_5");
            PlayUntil(static () => IsBackInCity, static _ => true);
            RunUntil(static () => !AuctionReportSender.HasUnsentReport);
            EnterPawnshop();
            var itemIds = Player.playerInventory.itemsData.Select(static item => item.playerItemId).Except(before).Order().ToList();
            Assert.NotEmpty(itemIds);
            Assert.Equal((0, string.Join(' ', itemIds)),
                (InventoryList.scrollRect.ScrollOffset.X,
                    string.Join(' ', InventoryList.myItems.Take(itemIds.Count).Select(static cell => cell.runtimeItemData!.playerItemId).Order())));
            InventoryList.scrollRect.ScrollOffset = new(700, 0);
            ReturnToCity();
            EnterPawnshop();
            Assert.Equal(700, InventoryList.scrollRect.ScrollOffset.X);
            ReturnToCity();
            UseAllItems(itemIds);
        }
        Assert.True(asked > 0 && unasked > 0 && chosen > 0, $"{asked} questions, {unasked} unneeded items left behind, {chosen} automatic choices");

        bool IsAboutCollections() => question is "haul_collection_item" or "haul_BF_item";
    }

    [Fact]
    public void Full_car_leaves_without_confirmation_after_a_popup_about_missing_space()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_5");
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        RunSteps(150);
        var (haul, controller) = (DataContainers.Get<RuntimeHaulScriptable>().Data, World.Scenes.Find<HaulController>()!);
        // loads the items that no collection needs first, so that the needed ones stay behind
        foreach (var item in haul.allItems.OrderBy(IsNeededByCollection).ToArray())
            if (haul.HasSpaceOnCar)
                controller.OnItemClicked(item);
        // opens a box whose items fill the storage, so that the item loaded last no longer fits
        var (stored, limit, last) = (Player.playerInventory.itemsData.ToList(), Player.playerInventory.itemsLimitCount, haul.carItems[^1]);
        OpenBox();
        Assert.False(haul.IsItemOnCar(last));
        Player.playerInventory.UpdateValues(new() { itemsLimitCount = limit, itemsData = stored });
        controller.OnItemClicked(last);
        var missed = haul.GetItemsNotOnCar()[^1];
        Action tap = () => controller.OnItemClicked(missed), leave = controller.TryToLeaveHaul;
        Assert.Equal(["IN_HAUL_CONFIRMATION", "", "IN_POPUP_CAR_SLOTS_IAP"], ((Action[])[leave, tap, tap]).Select(Open));
        // marks today's ad for renting a trailer as already watched
        var play = DataContainers.Get<RuntimeAdsStateScriptable>().Data.GetRewardedAdState(AdLocationIds.CarBucketRental)!;
        (play.stock, play.nextAvailableOn, play.resetDateTime) = (0, DateTime.MaxValue, DateTime.MaxValue);
        Assert.Equal(["IN_POPUP_UPGRADE_CAR", ""], ((Action[])[tap, leave]).Select(Open));
        RunUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice);
        // opens a box just before the sale; the game must show the item that no longer fits before it sells it
        RunSteps(60);
        OpenBox();
        World.Scenes.Find<HaulChoiceView>()!.ChooseNormal();
        RunUntil(static () => Pages.currentPage == AuctionPageNames.Haul);

        void OpenBox()
        {
            Player.playerInventory.UpdateValues(
                new() { itemsLimitCount = stored.Count + haul.carItems.Count, itemsData = [.. stored, new() { playerItemId = "out of a box" }] });
            Send(new OnPlayerDataChanged());
        }

        string Open(Action openPage)
        {
            openPage();
            RunSteps(60);
            var window = Pages.GetCurrentPopup();
            if (Pages.HasPopupOpen)
                GoBack();
            return window;
        }
    }

    void EnterPawnshop()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        // waits until the list of items has opened
        RunSteps(150);
    }

    void ReturnToCity()
    {
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Uses each of these items: cleans or repairs it, places it in a collection, or sells it.</summary>
    void UseAllItems(List<string> itemIds)
    {
        var used = new HashSet<string>();
        while (Player.playerInventory.itemsData.Find(item => itemIds.Contains(item.playerItemId) && !used.Contains(item.playerItemId)) is { } foundItem)
        {
            var taken = foundItem.state switch
            {
                ItemState.DIRTY => ProcessInWorkshop<CleaningController>(BuildingType.CLEANING, foundItem, static menu => menu.Machines[0],
                    static _ => { }, static menu => menu.cleaningCollectItemView.collectItemButton),
                ItemState.BROKEN => ProcessInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP, foundItem,
                    static menu => menu.Machines[0], ChooseBestChance,
                    static menu => menu.resultView.collectItemButton),
                _ when DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.CheckAnyCollectionSaveNeedItemByItemConfigId(foundItem.itemConfigId) =>
                    PlaceInCollection(foundItem),
                _ => SellInPawnshop(foundItem),
            };
            Assert.True(used.Add(taken), $"{foundItem.itemConfigId} was used twice");
        }
    }

    /// <summary>Taps an item in the list. If the list contains several equal items, it taps the first.</summary>
    void TapItem(DraggableItemScrollView list, RuntimeItemData item)
    {
        var cell = list.myItems.First(itemCell => itemCell.runtimeItemData!.playerItemId == item.playerItemId);
        list.scrollRect.ScrollOffset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
        // waits until the list stands still, because a tap on a moving list only stops it
        RunSteps(60);
        Press(cell);
    }

    string ProcessInWorkshop<T>(BuildingType building, RuntimeItemData usedItem, Func<T, WorkshopSlotController> getMachine,
        Action<T> onItemChosen, Func<T, ButtonUI> getCollectButton)
        where T : ItemSlotsMenu
    {
        HelperCity.GoDirectlyTo(building, true, true);
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.IsActiveInHierarchy: true });
        RunSteps(150);
        var menu = World.Scenes.Find<T>()!;
        var machine = getMachine(menu);
        TapItem(menu.inventory.uiItemList.optionalItemScrollView, usedItem);
        onItemChosen(menu);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        var taken = machine.slotDropItem.GetItemCell()!.runtimeItemData!.playerItemId;
        RunSteps(90);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSteps(40);
        Press(machine.readyButton.button);
        RunUntil(() => getCollectButton(menu).button is { IsInteractableInHierarchy: true, CanBeTapped: true });
        RunSteps(60);
        Press(getCollectButton(menu).button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        Assert.Equal(ItemState.NORMAL, Player.playerInventory.itemsData.Find(item => item.playerItemId == taken)!.state);
        RunSteps(90);
        ReturnToCity();
        return taken;
    }

    void ChooseBestChance(RepairShopController menu)
    {
        RunUntil(() => menu.chanceOfSuccessView.page.isPageEnabled);
        RunSteps(90);
        Press(menu.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
    }

    string PlaceInCollection(RuntimeItemData placedItem)
    {
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(static () => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSteps(60);
        var (menu, before) = (World.Scenes.Find<CollectionsBuildingMenu>()!, Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId));
        menu.JumpTo(placedItem.itemConfig!);
        RunSteps(60);
        Press(menu.GetCollectionView(placedItem.Definition.GetCollection()!.collectionId)!.GetCollectionButton());
        RunUntil(() => menu.GetPinCollection(placedItem.itemConfigId)?.GetAddItemObject().IsActiveInHierarchy == true);
        RunSteps(60);
        Press(menu.GetPinCollection(placedItem.itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => Player.playerInventory.itemsData.Count < before.Count);
        RunSteps(400);
        while (!IsCityIdle)
            GoBack();
        return before.Except(Player.playerInventory.itemsData.Select(static item => item.playerItemId)).Single();
    }

    string SellInPawnshop(RuntimeItemData soldItem)
    {
        EnterPawnshop();
        var slots = Shop.GetSlots();
        foreach (var slot in slots)
            if (slot.GetOfferData() is { HasBuyer: true } offer)
            {
                WaitForTask(Shop.AcceptOffer(slot, offer));
                RunSteps(60);
            }
        TapItem(InventoryList, soldItem);
        RunUntil(() => HasQuestion() || IsDoraAsking() || FindSlot() is not null);
        Assert.Equal(IsNeededByCollection(soldItem) && !hasConfirmedSale, HasQuestion());
        RunSteps(40);
        if (HasQuestion())
        {
            // refuses the sale first, which must keep the item
            Answer("important_no");
            Assert.Contains(soldItem, Player.playerInventory.itemsData);
            TapItem(InventoryList, soldItem);
            RunUntil(HasQuestion);
            RunSteps(40);
            Answer("important_yes");
            hasConfirmedSale = true;
        }
        if (IsDoraAsking())
            Press(Shop.scoutDialog.cancelButton);
        RunUntil(() => FindSlot() is not null);
        var (counterSlot, taken) = (FindSlot()!, FindSlot()!.pawnshopSlotData.item!.playerItemId);
        counterSlot.DoHurryUp();
        RunUntil(() => counterSlot.GetOfferData() is { HasBuyer: true });
        WaitForTask(Shop.AcceptOffer(counterSlot, counterSlot.GetOfferData()!));
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == taken);
        RunSteps(60);
        ReturnToCity();
        return taken;

        static bool HasQuestion() => Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName;

        void Answer(string buttonName)
        {
            Press(World.Scenes.Find<ImportantItemConfirmationView>()!.Object.GetAllInBranch<ButtonUI>()
                .First(button => button.Object.Name == buttonName).button);
            RunSteps(60);
        }

        bool IsDoraAsking() => Shop.scoutDialog.Object.IsActiveInHierarchy && Shop.scoutDialog.cancelButton.button.CanBeTapped;

        SlotPawnshop? FindSlot() => slots.Find(slot => slot.pawnshopSlotData.item?.itemConfigId == soldItem.itemConfigId);
    }
}
