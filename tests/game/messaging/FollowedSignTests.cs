using Tests.Game.Workshops;
using Vantor.FleaMarket;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Messaging;

/// <summary>Follows each large badge that asks the player to enter a building, and does the work there, until no large badge is left.</summary>
public sealed class FollowedSignTests : WorkshopJourneyTest
{
    /// <summary>How often the game has reported that no large badge is left.</summary>
    int clearedCount;
    float largestButtonScale;

    /// <summary>Measures the largest size of the button for auctions, which starts to pulse when no large badge is left.</summary>
    protected override void OnStepWhileWaiting()
    {
        if (clearedCount > 0)
            largestButtonScale = Math.Max(largestButtonScale, World.Scenes.FindObject("to the auctions")!.LocalScale.X);
    }

    [Fact]
    public void Completing_the_work_in_each_building_clears_all_large_badges()
    {
        StartInCity();
        RestartWithThreeItems();
        DisableNetworthPopups();
        RunSeconds(3);
        EventManager.Instance.AddListener<OnCityBadgesCleared>(_ => clearedCount++);

        // does the work at one building after the other, until there is no large badge any more
        var visitedBuildings = new List<BuildingType>();
        while (FindLargeBadge() is { } badge)
        {
            Assert.True(visitedBuildings.Count <= 12, "the badges don't disappear");
            visitedBuildings.Add(badge.uiBuildingView!.buildingView.GetBuildingType());
            FollowBadge(badge);
            RunSeconds(2);
        }

        // there must have been a badge for each of the three items
        Assert.Contains(BuildingType.COLLECTION, visitedBuildings);
        Assert.Contains(BuildingType.CLEANING, visitedBuildings);
        Assert.Contains(BuildingType.REPAIRSHOP, visitedBuildings);

        // the game must have reported once that no large badge is left, and then let the button for auctions pulse
        Assert.Equal(1, clearedCount);
        Assert.True(largestButtonScale > 1.05f, "the button for auctions doesn't pulse");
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
        var reason = badge.buildingBaseNotificationComponent
            .First(check => check.notificationIndicatorType == badge.LargeBadgeType && check.CheckActiveNotification());

        // if the building is outside the screen, an arrow at the edge of the screen replaces the badge
        var arrow = World.Scenes.FindAll<NotificationIndicator>().Find(arrow => arrow.Target == building.Object && arrow.Object.IsActiveInHierarchy);

        // closes any popup and taps the badge at once, which must work while the popup is still closing
        Send(new TriggerClosePopup());
        Press(arrow?.PictureButton ?? badge.LargeBadgeButton!);

        DoWork(type);
        ReturnToCity();
        Assert.False(reason.CheckActiveNotification(), $"{type} still has an active badge: {reason.GetType().Name}");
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

    void PlaceItemInCollection()
    {
        RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        RunSeconds(1);
        var menu = World.Scenes.Find<CollectionsBuildingMenu>()!;

        // opens the collection to which the item belongs
        var item = NotificationHelper.GetItemsPlaceableOnCollections()[0];
        menu.JumpTo(item.itemConfig!);
        RunSteps(10);
        Press(menu.GetCollectionView(item.Definition.GetCollection()!.collectionId)!.GetCollectionButton());
        RunUntil(() => menu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
        RunSeconds(1.5f);

        // places the item there
        Press(menu.GetPinCollection(item.itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!);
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

    void CleanOrCollectItem()
    {
        var menu = WaitForWorkshop<CleaningController>();
        var resultView = menu.cleaningCollectItemView;
        if (FindMachine(menu.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
            CollectResult(finishedMachine, resultView.page, () => resultView.collectItemButton);
        else
            PutFirstItemIntoMachine(menu.inventory, FindMachine(menu.Machines, WorkshopMachineState.Free)!);
    }

    void AppraiseOrCollectItem()
    {
        var menu = WaitForWorkshop<CollegeController>();
        if (FindMachine(menu.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
            CollectResult(finishedMachine, resultPage: null, FindCollectButton);
        else
            PutFirstItemIntoMachine(menu.inventory, FindMachine(menu.Machines, WorkshopMachineState.Free)!);

        // there is a page for each possible result, and only the open one has a visible stamp
        ButtonUI FindCollectButton() =>
            menu.revealMenu.Object.GetAllInBranch<CollegeRevealState>().First(static page => page.stamp.IsActiveInHierarchy).collectButton;
    }

    void RepairOrCollectItem()
    {
        var menu = WaitForWorkshop<RepairShopController>();
        if (FindMachine(menu.Machines, WorkshopMachineState.Finished) is { } finishedMachine)
        {
            CollectResult(finishedMachine, menu.resultView.page, () => menu.resultView.collectItemButton);
            return;
        }

        SelectFirstItemForRepair(menu);
        ChooseSafeRepair(menu);
        RunUntil(static () => StoredItems.TrueForAll(static item => item.state != ItemState.BROKEN));
        RunSeconds(1);
    }

    static WorkshopSlotController? FindMachine(IEnumerable<WorkshopSlotController> machines, WorkshopMachineState state) =>
        machines.FirstOrDefault(machine => machine.machine.State == state);

    /// <summary>Opens the page with the result of a machine, and collects the item there.</summary>
    /// <param name="resultPage">The page for which to wait. Null if there are several possible pages.</param>
    /// <param name="findCollectButton">Called after the page has opened.</param>
    void CollectResult(WorkshopSlotController machine, UIPage? resultPage, Func<ButtonUI> findCollectButton)
    {
        Press(machine.readyButton.button);
        if (resultPage is not null)
            RunUntil(() => resultPage.isPageEnabled);
        RunSteps(200);
        Press(findCollectButton().button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSeconds(1);
    }

    /// <summary>Collects the money for sold items, and offers items again that have found no buyer.</summary>
    void CompleteMarketDeals()
    {
        var menu = WaitForWorkshop<GlobalMarketBuildingMenu>();
        while (menu.negotiationMenu.cells.FirstOrDefault(HasEnded) is { } deal)
        {
            var hasExpired = deal.currentStatus == EXPIRED;
            RunUntil(() => menu.negotiationMenu.interactableCanvas.IsInteractable);
            Press(deal);
            RunSeconds(1.5f);

            // without a buyer, a page has opened, on which the player offers the item again
            if (hasExpired)
                Press(World.Scenes.FindAll<GlobalMarketBaseNegotiationView>().First(static view => view.Object.IsActiveInHierarchy).confirmButton);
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
