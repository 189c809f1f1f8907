using Vantor.Events.Gameplay;

namespace Tests.Game.Auction;

/// <summary>Plays several auctions with a full storage of collection items, and checks which questions the game asks before items are sold.</summary>
public sealed class QuestionsAboutFindsTests() : AuctionGameTest(SampleProgress.Middle)
{
    bool hasAgreed;

    static bool IsNeeded(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.NeedsItem(item);

    /// <summary>Returns whether a collection still needs this item.</summary>
    static bool IsMissing(RuntimeItemData item) => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.HasEmptySlotFor(item);

    PawnshopBuildingMenu Shop => World.Scenes.Find<PawnshopBuildingMenu>()!;

    DraggableItemScrollView Row => Shop.inventory.uiItemList.optionalItemScrollView;

    [Fact]
    public void Collections_are_asked_about_only_for_finds_that_they_still_need()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var (question, asked, unasked) = ("", 0, 0);
        EventManager.Instance.AddListener<TriggerOpenPopup>(open =>
        {
            if (open.targetPopup != "IN_HAUL_CONFIRMATION")
                return;
            var controller = World.Scenes.Find<HaulController>()!;
            question = controller.ConfirmationText.key;
            if (IsAboutCollections())
                Assert.All(controller.ItemsInQuestion, static item => Assert.True(IsMissing(item)));
        });
        // If the player quit now, the game would load the car by itself. It must choose items that a collection needs before any others.
        var chosen = 0;
        EventManager.Instance.AddListener<OnItemsWon>(_ =>
        {
            var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
            var itemsToTakeHome = haul.GetItemsToTakeHome().ToList();
            var (needed, itemConfigIds) = (haul.allItems.FindAll(IsMissing), itemsToTakeHome.ConvertAll(static item => item.itemConfigId));
            Assert.True(itemsToTakeHome.TrueForAll(IsMissing) || needed.TrueForAll(item => itemConfigIds.Contains(item.itemConfigId)));
            chosen += itemsToTakeHome.Count < haul.allItems.Count && needed.Count > 0 ? 1 : 0;
        });
        EventManager.Instance.AddListener<OnHaulFinished>(_ =>
        {
            var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
            var itemsLeftBehind = haul.GetItemsNotOnCar();
            // the game must only ask if an exchange helps: a collection needs an item left behind, but not every loaded one
            Assert.Equal(itemsLeftBehind.Exists(IsMissing) && !haul.carItems.TrueForAll(IsMissing), IsAboutCollections());
            asked += IsAboutCollections() ? 1 : 0;
            unasked += itemsLeftBehind.Count(static item => item.Kind.HasCollection() && !IsMissing(item));
            question = "";
        });
        for (var auction = 0; auction < 3; auction++)
        {
            var before = Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId);
            Enter("coast_5");
            PlayUntil(static () => IsHome, static _ => true);
            RunUntil(static () => !AuctionReportSender.HasUnsent);
            VisitShop();
            var itemIds = Player.playerInventory.itemsData.Select(static item => item.playerItemId).Except(before).Order().ToList();
            Assert.NotEmpty(itemIds);
            Assert.Equal((0, string.Join(' ', itemIds)),
                (Row.scrollRect.Offset.X, string.Join(' ', Row.myItems.Take(itemIds.Count).Select(static cell => cell.runtimeItemData!.playerItemId).Order())));
            Row.scrollRect.Offset = new(700, 0);
            Leave();
            VisitShop();
            Assert.Equal(700, Row.scrollRect.Offset.X);
            Leave();
            UseAll(itemIds);
        }
        Assert.True(asked > 0 && unasked > 0 && chosen > 0, $"{asked} questions, {unasked} finds left without one, {chosen} choices");

        bool IsAboutCollections() => question is "haul_collection_item" or "haul_BF_item";
    }

    [Fact]
    public void Of_a_full_car_he_reads_once_before_he_may_go_on()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        Enter("coast_5");
        PlayUntil(static () => Pages.currentPage == AuctionPages.Haul, static _ => true);
        RunSteps(150);
        var (haul, controller) = (DataContainers.Get<RuntimeHaulScriptable>().Data, World.Scenes.Find<HaulController>()!);
        // loads the items that no collection needs first, so that the needed ones stay behind
        foreach (var item in haul.allItems.OrderBy(IsNeeded).ToArray())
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
        var play = DataContainers.Get<RuntimeAdsStateScriptable>().Data.GetRewardedAdState(AdLocations.CarBucket)!;
        (play.stock, play.nextAvailableOn, play.resetDateTime) = (0, DateTime.MaxValue, DateTime.MaxValue);
        Assert.Equal(["IN_POPUP_UPGRADE_CAR", ""], ((Action[])[tap, leave]).Select(Open));
        RunUntil(static () => Pages.currentPage == AuctionPages.HaulChoice);
        // opens a box just before the sale; the game must show the item that no longer fits before it sells it
        RunSteps(60);
        OpenBox();
        World.Scenes.Find<HaulChoiceView>()!.ChooseNormal();
        RunUntil(static () => Pages.currentPage == AuctionPages.Haul);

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

    void VisitShop()
    {
        HelperCity.GoDirectlyTo(BuildingType.PAWNSHOP, true, true);
        RunUntil(() => World.Scenes.Find<PawnshopBuildingMenu>()?.GetSlots().Count > 0);
        // waits until the list of items has opened
        RunSteps(150);
    }

    void Leave()
    {
        GoBack();
        RunUntil(static () => IsCityFree);
    }

    /// <summary>Uses each of these items: cleans or repairs it, places it in a collection, or sells it.</summary>
    void UseAll(List<string> itemIds)
    {
        var used = new HashSet<string>();
        while (Player.playerInventory.itemsData.Find(item => itemIds.Contains(item.playerItemId) && !used.Contains(item.playerItemId)) is { } foundItem)
        {
            var taken = foundItem.state switch
            {
                ItemState.DIRTY => Work<CleaningController>(BuildingType.CLEANING, foundItem, static menu => menu.Machines[0],
                    static _ => { }, static menu => menu.cleaningCollectItemView.collectItemButton),
                ItemState.BROKEN => Work<RepairShopController>(BuildingType.REPAIRSHOP, foundItem, static menu => menu.Machines[0], ChooseCertainty,
                    static menu => menu.resultView.collectItemButton),
                _ when DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.CheckAnyCollectionSaveNeedItemByItemConfigId(foundItem.itemConfigId) =>
                    Place(foundItem),
                _ => Sell(foundItem),
            };
            Assert.True(used.Add(taken), $"{foundItem.itemConfigId} comes twice");
        }
    }

    /// <summary>Taps an item in the list. If the list contains several equal items, it taps the first.</summary>
    void Take(DraggableItemScrollView list, RuntimeItemData item)
    {
        var cell = list.myItems.First(itemCell => itemCell.runtimeItemData!.playerItemId == item.playerItemId);
        list.scrollRect.Offset = new(Math.Max(0, cell.Rect.AnchoredPosition.X - 300), 0);
        // waits until the list stands still, because a tap on a moving list only stops it
        RunSteps(60);
        Press(cell);
    }

    string Work<T>(BuildingType building, RuntimeItemData usedItem, Func<T, WorkshopSlotController> getMachine,
        Action<T> onItemChosen, Func<T, ButtonUI> getCollectButton)
        where T : ItemSlotsMenu
    {
        HelperCity.GoDirectlyTo(building, true, true);
        RunUntil(static () => World.Current.Scenes.Find<T>() is { Object.ActiveInHierarchy: true });
        RunSteps(150);
        var menu = World.Scenes.Find<T>()!;
        var machine = getMachine(menu);
        Take(menu.inventory.uiItemList.optionalItemScrollView, usedItem);
        onItemChosen(menu);
        RunUntil(() => machine.machine.State == MachineState.Working);
        var taken = machine.slotDropItem.GetItemCell()!.runtimeItemData!.playerItemId;
        RunSteps(90);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == MachineState.Ready);
        RunSteps(40);
        Press(machine.readyButton.button);
        RunUntil(() => getCollectButton(menu).button is { CanBeUsed: true, CanBeTapped: true });
        RunSteps(60);
        Press(getCollectButton(menu).button);
        RunUntil(() => machine.machine.State == MachineState.Free);
        Assert.Equal(ItemState.NORMAL, Player.playerInventory.itemsData.Find(item => item.playerItemId == taken)!.state);
        RunSteps(90);
        Leave();
        return taken;
    }

    void ChooseCertainty(RepairShopController menu)
    {
        RunUntil(() => menu.chanceOfSuccessView.page.isPageEnabled);
        RunSteps(90);
        Press(menu.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
    }

    string Place(RuntimeItemData placedItem)
    {
        HelperCity.GoDirectlyTo(BuildingType.COLLECTION, true, true);
        RunUntil(static () => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSteps(60);
        var (menu, before) = (World.Scenes.Find<CollectionsBuildingMenu>()!, Player.playerInventory.itemsData.ConvertAll(static item => item.playerItemId));
        menu.JumpTo(placedItem.itemConfig!);
        RunSteps(60);
        Press(menu.GetCollectionView(placedItem.Kind.GetCollection()!.collectionId)!.GetCollectionButton());
        RunUntil(() => menu.GetPinCollection(placedItem.itemConfigId)?.GetAddItemObject().ActiveInHierarchy == true);
        RunSteps(60);
        Press(menu.GetPinCollection(placedItem.itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => Player.playerInventory.itemsData.Count < before.Count);
        RunSteps(400);
        while (!IsCityFree)
            GoBack();
        return before.Except(Player.playerInventory.itemsData.Select(static item => item.playerItemId)).Single();
    }

    string Sell(RuntimeItemData soldItem)
    {
        VisitShop();
        var slots = Shop.GetSlots();
        foreach (var slot in slots)
            if (slot.GetOfferData() is { HasBuyer: true } offer)
            {
                Run(Shop.AcceptOffer(slot, offer));
                RunSteps(60);
            }
        Take(Row, soldItem);
        RunUntil(() => HasQuestion() || IsDoraAsking() || FindSlot() is not null);
        Assert.Equal(IsNeeded(soldItem) && !hasAgreed, HasQuestion());
        RunSteps(40);
        if (HasQuestion())
        {
            // refuses the sale first, which must keep the item
            Answer("important_no");
            Assert.Contains(soldItem, Player.playerInventory.itemsData);
            Take(Row, soldItem);
            RunUntil(HasQuestion);
            RunSteps(40);
            Answer("important_yes");
            hasAgreed = true;
        }
        if (IsDoraAsking())
            Press(Shop.scoutDialog.cancelButton);
        RunUntil(() => FindSlot() is not null);
        var (counterSlot, taken) = (FindSlot()!, FindSlot()!.pawnshopSlotData.item!.playerItemId);
        counterSlot.DoHurryUp();
        RunUntil(() => counterSlot.GetOfferData() is { HasBuyer: true });
        Run(Shop.AcceptOffer(counterSlot, counterSlot.GetOfferData()!));
        Assert.DoesNotContain(Player.playerInventory.itemsData, item => item.playerItemId == taken);
        RunSteps(60);
        Leave();
        return taken;

        static bool HasQuestion() => Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName;

        void Answer(string buttonName)
        {
            Press(World.Scenes.Find<ImportantItemConfirmationView>()!.Object.GetAllInBranch<ButtonUI>()
                .First(button => button.Object.Name == buttonName).button);
            RunSteps(60);
        }

        bool IsDoraAsking() => Shop.scoutDialog.Object.ActiveInHierarchy && Shop.scoutDialog.cancelButton.button.CanBeTapped;

        SlotPawnshop? FindSlot() => slots.Find(slot => slot.pawnshopSlotData.item?.itemConfigId == soldItem.itemConfigId);
    }
}
