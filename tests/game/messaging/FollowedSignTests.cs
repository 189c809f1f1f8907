using Tests.Game.Workshops;
using Vantor.FleaMarket;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Messaging;

/// <summary>Follows each large badge that asks the player to enter a building, and does the work there, until no large badge is left.</summary>
public sealed class FollowedSignTests : WorkshopJourneyTest
{
    /// <summary>How often the game has reported that no large badge is left.</summary>
    int allBadgesClearedCount;

    /// <summary>True if the button for auctions has pulsed since then.</summary>
    bool hasAuctionButtonPulsed;

    /// <summary>When no large badge is left, checks in each step whether the button for auctions has become larger.</summary>
    protected override void OnStepWhileWaiting()
    {
        if (allBadgesClearedCount == 0)
            return;

        var auctionButton = World.Scenes.FindObject("to the auctions")!;
        if (auctionButton.LocalScale.X > 1.05f)
            hasAuctionButtonPulsed = true;
    }

    [Fact]
    public void Completing_the_work_in_each_building_clears_all_large_badges()
    {
        StartInCity();
        RestartWithThreeItems();
        DisableNetworthPopups();
        RunSeconds(3);
        EventManager.Instance.AddListener<OnCityBadgesCleared>(_ => allBadgesClearedCount++);

        // does the work at one building after the other, until there is no large badge any more
        const int MaxVisits = 13;
        var visitedBuildings = new List<BuildingType>();
        while (FindLargeBadge() is { } badge)
        {
            Assert.True(visitedBuildings.Count < MaxVisits, "the badges don't disappear");
            visitedBuildings.Add(badge.uiBuildingView!.buildingView.GetBuildingType());
            FollowBadge(badge);
            RunSeconds(2);
        }

        // there must have been a badge for each of the three items
        Assert.Contains(BuildingType.COLLECTION, visitedBuildings);
        Assert.Contains(BuildingType.CLEANING, visitedBuildings);
        Assert.Contains(BuildingType.REPAIRSHOP, visitedBuildings);

        // the game must have reported once that no large badge is left
        Assert.Equal(1, allBadgesClearedCount);

        // as there is no work left in the city, the button for auctions must have pulsed to invite the player
        Assert.True(hasAuctionButtonPulsed, "the button for auctions doesn't pulse");
    }

    /// <summary>Restarts the game with a player who owns only an item for a collection, a dirty item and a broken one.</summary>
    void RestartWithThreeItems()
    {
        var state = ServerPlayer;
        var items = state.playerInventory.itemsData;
        var collectionItemId = NotificationHelper.GetItemsPlaceableOnCollections()[0].playerItemId;
        state.playerInventory.itemsData =
        [
            items.Find(item => item.playerItemId == collectionItemId)!,
            items.Find(static item => item.state == ItemState.DIRTY)!,
            items.Find(static item => item.state == ItemState.BROKEN)!,
        ];
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        ReopenGame();
        RunUntilCityIsIdle();
    }

    BuildingNotificationsTriggerComponent? FindLargeBadge() => World.Scenes.FindAll<BuildingNotificationsTriggerComponent>()
        .Find(static badge => badge.LargeBadgeType != NotificationIndicatorType.NONE && badge.LargeBadgeButton is { Object.IsActiveSelf: true });

    /// <summary>Enters a building through its large badge, and does the work there. The reason for the badge must then be gone.</summary>
    void FollowBadge(BuildingNotificationsTriggerComponent badge)
    {
        var building = badge.uiBuildingView!;
        var type = building.buildingView.GetBuildingType();

        // a badge can have several reasons; finds the one that has made it large
        var reason = badge.buildingBaseNotificationComponent.First(IsReasonForLargeBadge);

        // if the building is outside the screen, an arrow at the edge of the screen replaces the badge
        var arrow = World.Scenes.FindAll<NotificationIndicator>().Find(arrow => arrow.Target == building.Object && arrow.Object.IsActiveInHierarchy);

        // closes any popup and taps the badge at once, which must work while the popup is still closing
        Send(new TriggerClosePopup());
        Press(arrow?.PictureButton ?? badge.LargeBadgeButton!);

        DoWork(type);
        ReturnToCity();
        Assert.False(reason.CheckActiveNotification(), $"{type} still has an active badge: {reason.GetType().Name}");

        bool IsReasonForLargeBadge(BuildingBaseNotificationComponent check) =>
            check.notificationIndicatorType == badge.LargeBadgeType && check.CheckActiveNotification();
    }

    /// <summary>Does the work for which the large badge of this building has appeared.</summary>
    void DoWork(BuildingType type)
    {
        switch (type)
        {
            case BuildingType.COLLECTION:
                PlaceItemInCollection();
                break;
            case BuildingType.PAWNSHOP:
                AcceptPawnshopOffers();
                break;
            case BuildingType.CLEANING:
                CleanOrCollectItem();
                break;
            case BuildingType.COLLEGE:
                AppraiseOrCollectItem();
                break;
            case BuildingType.REPAIRSHOP:
                RepairOrCollectItem();
                break;
            case BuildingType.GLOBALMARKET:
                CompleteMarketDeals();
                break;
            case BuildingType.FLEAMARKET:
                // the badge only says that there are new offers, so it is enough to look at them
                WaitForWorkshop<FleaMarketBuildingMenu>();
                break;
            case BuildingType.DUMPSTER:
                OpenFreeBin();
                break;
            default:
                Assert.Fail($"The test has no steps for the building {type}");
                break;
        }
    }

    /// <summary>Places the first item that fits into a collection.</summary>
    void PlaceItemInCollection()
    {
        // waits until the building with the collections is open
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;

        // scrolls to the collection to which the item belongs, and opens it
        var item = NotificationHelper.GetItemsPlaceableOnCollections()[0];
        menu.JumpTo(item.itemConfig!);
        RunSteps(10);
        var collectionId = item.Definition.GetCollection()!.collectionId;
        Press(menu.GetCollectionView(collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);

        // presses the button at the item's place in the collection, and waits until the item stands there
        var itemPlace = menu.GetPinCollection(item.itemConfigId)!;
        Press(itemPlace.GetAddItemObject().GetInBranch<Button>()!);
        RunUntil(() => !StoredItems.Contains(item));
        RunSteps(200);
    }

    void AcceptPawnshopOffers()
    {
        var menu = WaitForWorkshop<PawnshopBuildingMenu>();
        while (menu.GetSlots().Find(static slot => slot.GetOfferData() is { HasBuyer: true }) is { } slotWithBuyer)
        {
            // waits until the buyer has come in
            RunUntil(() => slotWithBuyer.characterGroup.hasEntered);
            RunSeconds(1);

            // looks at the buyer's offer, and accepts it
            Press(slotWithBuyer.checkOfferButton);
            RunSeconds(1.5f);
            Press(menu.offerPopup.acceptOfferButton);
            RunUntil(() => !slotWithBuyer.pawnshopSlotData.HasItem);
            RunSeconds(1);
        }
    }

    /// <summary>Collects a cleaned item from the laundry. If there is none, puts a dirty item into a free machine.</summary>
    void CleanOrCollectItem()
    {
        var laundry = WaitForWorkshop<CleaningController>();
        var resultView = laundry.cleaningCollectItemView;
        if (FindMachine(laundry.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
            CollectResult(finishedMachine, resultView.page, findCollectButton: () => resultView.collectItemButton);
        else
            PutFirstItemIntoMachine(laundry.inventory, FindMachine(laundry.Machines, WorkshopMachineState.Free)!);
    }

    /// <summary>Collects an appraised item from the college. If there is none, puts another item into a free machine.</summary>
    void AppraiseOrCollectItem()
    {
        var college = WaitForWorkshop<CollegeController>();
        if (FindMachine(college.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
            CollectResult(finishedMachine, resultPage: null, FindCollectButton);
        else
            PutFirstItemIntoMachine(college.inventory, FindMachine(college.Machines, WorkshopMachineState.Free)!);

        // the college has a page for each possible result; only the one that is open has a visible stamp
        ButtonUI FindCollectButton()
        {
            var resultPages = college.revealMenu.Object.GetAllInBranch<CollegeRevealState>();
            return resultPages.First(static page => page.stamp.IsActiveInHierarchy).collectButton;
        }
    }

    /// <summary>Collects a repaired item from the repair shop. If there is none, starts the repair of the player's only broken item.</summary>
    void RepairOrCollectItem()
    {
        var repairShop = WaitForWorkshop<RepairShopController>();
        var resultView = repairShop.resultView;
        if (FindMachine(repairShop.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
        {
            CollectResult(finishedMachine, resultView.page, findCollectButton: () => resultView.collectItemButton);
            return;
        }

        SelectFirstItemForRepair(repairShop);
        ChooseSafeRepair(repairShop);

        // when the repair has started, the broken item is no longer in the storage
        RunUntil(static () => StoredItems.TrueForAll(static item => item.state != ItemState.BROKEN));
        RunSeconds(1);
    }

    static WorkshopSlotController? FindMachine(IEnumerable<WorkshopSlotController> machines, WorkshopMachineState state) =>
        machines.FirstOrDefault(machine => machine.machine.State == state);

    /// <summary>Opens the page with the result of a machine, and collects the item there.</summary>
    /// <param name="resultPage">The page for which to wait. Null if there are several possible pages.</param>
    /// <param name="findCollectButton">Returns the button that collects the item. Called after the page has opened.</param>
    void CollectResult(WorkshopSlotController machine, UIPage? resultPage, Func<ButtonUI> findCollectButton)
    {
        const int PageAnimationSteps = 200;
        Press(machine.readyButton.button);
        if (resultPage is not null)
            RunUntil(() => resultPage.isPageEnabled);
        RunSteps(PageAnimationSteps);

        Press(findCollectButton().button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSeconds(1);
    }

    /// <summary>Collects the money for sold items, and offers items again that have found no buyer.</summary>
    void CompleteMarketDeals()
    {
        var deals = WaitForWorkshop<GlobalMarketBuildingMenu>().negotiationMenu;
        while (deals.cells.FirstOrDefault(HasEnded) is { } deal)
        {
            // for a sold item, this tap collects the money
            var hasFoundNoBuyer = deal.currentStatus == EXPIRED;
            RunUntil(() => deals.interactableCanvas.IsInteractable);
            Press(deal);
            RunSeconds(1.5f);

            // for an unsold item, the tap has opened a page, on which the player offers the item again
            if (hasFoundNoBuyer)
            {
                var offerPage = World.Scenes.FindAll<GlobalMarketBaseNegotiationView>().First(static view => view.Object.IsActiveInHierarchy);
                Press(offerPage.confirmButton);
            }

            RunUntil(() => !HasEnded(deal));
            RunSeconds(1.5f);
        }

        static bool HasEnded(GlobalMarketPlayerNegotiationCellView deal) => deal.currentStatus is COLLECT or EXPIRED;
    }

    void OpenFreeBin()
    {
        var menu = WaitForWorkshop<DumpsterBuildingMenu>();
        RunUntil(() => menu.CanChooseBin);
        Press(menu.dumpsters[0]);
        RunUntil(static () => GameData.Get<RuntimeDumpsterScriptable>().Data.GetCurrentAttempts() > 1);
        RunSeconds(4);
    }
}
