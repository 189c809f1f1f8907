using Tests.Game.Workshops;
using Vantor.FleaMarket;
using static Vantor.UI.GlobalMarketPlayerNegotiationCellView.SlotStatus;

namespace Tests.Game.Messaging;

/// <summary>Follows each sign that asks the player to enter a building, and does the work there, until no sign is left.</summary>
public sealed class FollowedSignTests : WorkshopJourneyTest
{
    int clearedCount;
    float largestButtonScale;

    /// <summary>Measures the largest size of the button for auctions, which starts to pulse when no sign is left.</summary>
    protected override void OnStepWhileWaiting()
    {
        if (clearedCount > 0)
            largestButtonScale = Math.Max(largestButtonScale, World.Scenes.FindObject("to the auctions")!.LocalScale.X);
    }

    [Fact]
    public void Completing_the_work_in_each_building_clears_all_large_badges()
    {
        StartInCity();
        var state = ServerPlayer;
        var (items, piece) = (state.playerInventory.itemsData, NotificationHelper.GetItemsPlaceableOnCollections()[0].playerItemId);
        state.playerInventory.itemsData = [items.Find(item => item.playerItemId == piece)!, items.Find(static item => item.state == ItemState.DIRTY)!,
            items.Find(static item => item.state == ItemState.BROKEN)!];
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        DisableNetworthPopups();
        RunSteps(180);

        var answered = new List<BuildingType>();
        EventManager.Instance.AddListener<OnCityBadgesCleared>(_ => clearedCount++);
        while (World.Scenes.FindAll<BuildingNotificationsTriggerComponent>().Find(static badge => badge.LargeBadgeType != NotificationIndicatorType.NONE
            && badge.LargeBadgeButton is { Object.IsActiveSelf: true }) is { } badge)
        {
            Assert.InRange(answered.Count, 0, 12);
            var type = badge.uiBuildingView!.buildingView.GetBuildingType();
            var reason = badge.buildingBaseNotificationComponent
                .First(condition => condition.notificationIndicatorType == badge.LargeBadgeType && condition.CheckActiveNotification());
            // closes any popup and taps the sign at once, which must work while the popup is still closing
            Send(new TriggerClosePopup());
            if (World.Scenes.FindAll<NotificationIndicator>().Find(arrow => arrow.Target == badge.uiBuildingView.Object)
                is { Object.IsActiveInHierarchy: true } arrow)
                Press(arrow.PictureButton);
            else
                Press(badge.LargeBadgeButton!);
            DoWork(type);
            for (var steps = 0; !IsCityIdle; steps++)
            {
                Assert.True(steps < 12, $"no way back from {Pages.currentPage} {Pages.GetCurrentPopup()}");
                GoBack();
            }
            Assert.False(reason.CheckActiveNotification(), $"{type} still has an active badge: {reason.GetType().Name}");
            answered.Add(type);
            RunSteps(120);
        }
        Assert.Empty(new[] { BuildingType.COLLECTION, BuildingType.CLEANING, BuildingType.REPAIRSHOP }.Except(answered));
        Assert.Equal(1, clearedCount);
        Assert.True(largestButtonScale > 1.05f, "the button for auctions doesn't pulse");
    }

    static WorkshopSlotController? FindReadyMachine(IEnumerable<WorkshopSlotController> machines) =>
        machines.FirstOrDefault(static machine => machine.machine.State == WorkshopMachineState.Finished);

    void CollectResult(WorkshopSlotController machine, UIPage? resultPage, Func<Component> findButton)
    {
        Press(machine.readyButton.button);
        RunUntil(() => resultPage?.isPageEnabled != false);
        RunSteps(200);
        Press(findButton());
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSteps(60);
    }

    /// <summary>Does the work for which the sign of this building has appeared.</summary>
    void DoWork(BuildingType type)
    {
        switch (type)
        {
            case BuildingType.COLLECTION:
                RunUntil(() => World.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
                RunSteps(60);
                var collectionsMenu = World.Scenes.Find<CollectionsBuildingMenu>()!;
                var piece = NotificationHelper.GetItemsPlaceableOnCollections()[0];
                collectionsMenu.JumpTo(piece.itemConfig!);
                RunSteps(10);
                Press(collectionsMenu.GetCollectionView(piece.Definition.GetCollection()!.collectionId)!.GetCollectionButton());
                RunUntil(() => collectionsMenu.collectionSelectedMenu.collection3DController.HasSpawnedCollection());
                RunSteps(90);
                Press(collectionsMenu.GetPinCollection(piece.itemConfigId)!.GetAddItemObject().GetInBranch<Button>()!);
                RunUntil(() => !StoredItems.Contains(piece));
                RunSteps(200);
                break;
            case BuildingType.PAWNSHOP:
                var counter = WaitForWorkshop<PawnshopBuildingMenu>();
                while (counter.GetSlots().Find(static slot => slot.GetOfferData() is { HasBuyer: true }) is { } buyer)
                {
                    RunUntil(() => buyer.characterGroup.hasEntered);
                    RunSteps(60);
                    Press(buyer.checkOfferButton);
                    RunSteps(90);
                    Press(counter.offerPopup.acceptOfferButton);
                    RunUntil(() => !buyer.pawnshopSlotData.HasItem);
                    RunSteps(60);
                }
                break;
            case BuildingType.CLEANING:
                var laundry = WaitForWorkshop<CleaningController>();
                if (FindReadyMachine(laundry.Machines) is { } clean)
                    CollectResult(clean, laundry.cleaningCollectItemView.page, () => laundry.cleaningCollectItemView.collectItemButton.button);
                else
                    PutFirstItemIntoMachine(laundry.inventory,
                        laundry.Machines.First(static machine => machine.machine.State == WorkshopMachineState.Free));
                break;
            case BuildingType.COLLEGE:
                var college = WaitForWorkshop<CollegeController>();
                if (FindReadyMachine(college.Machines) is { } judged)
                    CollectResult(judged, null, () => college.revealMenu.Object.GetAllInBranch<CollegeRevealState>()
                        .First(static state => state.stamp.IsActiveInHierarchy).collectButton.button);
                else
                    PutFirstItemIntoMachine(college.inventory,
                        college.Machines.First(static machine => machine.machine.State == WorkshopMachineState.Free));
                break;
            case BuildingType.REPAIRSHOP:
                var shop = WaitForWorkshop<RepairShopController>();
                if (FindReadyMachine(shop.Machines) is { } whole)
                {
                    CollectResult(whole, shop.resultView.page, () => shop.resultView.collectItemButton.button);
                    break;
                }
                Press(shop.inventory.uiItemList.optionalItemScrollView.myItems[0]);
                RunUntil(() => shop.chanceOfSuccessView.page.isPageEnabled);
                RunSteps(40);
                Press(shop.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
                RunUntil(static () => StoredItems.TrueForAll(static item => item.state != ItemState.BROKEN));
                RunSteps(60);
                break;
            case BuildingType.GLOBALMARKET:
                var hall = WaitForWorkshop<GlobalMarketBuildingMenu>();
                while (hall.negotiationMenu.cells.FirstOrDefault(static tag => tag.currentStatus is COLLECT or EXPIRED) is { } tag)
                {
                    var isOver = tag.currentStatus == EXPIRED;
                    RunUntil(() => hall.negotiationMenu.interactableCanvas.IsInteractable);
                    Press(tag);
                    RunSteps(90);
                    // publishes an expired deal again, because it has found no buyer
                    if (isOver)
                        Press(World.Scenes.FindAll<GlobalMarketBaseNegotiationView>().First(static sheet => sheet.Object.IsActiveInHierarchy).confirmButton);
                    RunUntil(() => tag.currentStatus is not (COLLECT or EXPIRED));
                    RunSteps(90);
                }
                break;
            case BuildingType.FLEAMARKET:
                WaitForWorkshop<FleaMarketBuildingMenu>();
                break;
            case BuildingType.DUMPSTER:
                var yard = WaitForWorkshop<DumpsterBuildingMenu>();
                RunUntil(() => yard.CanChooseBin);
                Press(yard.dumpsters[0]);
                RunUntil(static () => DataContainers.Get<RuntimeDumpsterScriptable>().Data.GetCurrentAttempts() > 1);
                RunSteps(240);
                break;
            default:
                Assert.Fail($"The test has no steps for the building {type}");
                break;
        }
    }
}
