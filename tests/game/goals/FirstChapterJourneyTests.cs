using Tests.Game.Auction;

namespace Tests.Game.Goals;

/// <summary>Tests all missions of the first chapter. The button "Go there" must lead a new player to the place where the mission can be completed.</summary>
public sealed class FirstChapterJourneyTests : AuctionGameTest
{
    const string FlowersId = "002_flower_bed";

    MissionController MissionBoard => World.Scenes.Find<MissionController>()!;

    static PlayerMissionData Mission => Player.playerMission;

    void OpenMissionBoard()
    {
        Press(World.Scenes.Find<HubTasksIconController>()!);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab("IN_MISSIONS")!);
        RunUntil(() => World.Scenes.Find<MissionController>()?.mission is not null);
        RunSeconds(1);
    }

    /// <summary>Opens the current mission, presses "Go there", and waits until the expected page is open.</summary>
    void PressGoThere(string page)
    {
        OpenMissionBoard();
        Press(MissionBoard.goButton);
        RunUntil(() => Pages.currentPage == page);
        Assert.NotEqual(HubTasksController.PageName, Pages.GetCurrentPopup());
        RunSeconds(2.5f);
    }

    void ReturnToCity()
    {
        while (!IsCityIdle)
            GoBack();
        RunSeconds(1);
    }

    /// <summary>Presses "Go there", which leads to the ruined building first. Repairs the building, and presses the button again, which leads inside.</summary>
    void RepairAndEnter(BuildingType type, string page)
    {
        PressGoThere(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        var building = City.GetBuildingViewByType(type)!;

        // waits until the repair is finished, which the player must confirm with a tap
        RunUntil(() => building.buildingSaveData!.endDateTime <= GameTimeController.GetServerCurrentTime());
        Tap(building);
        RunUntil(() => building.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
        RunSeconds(1);
        PressGoThere(page);
    }

    /// <summary>Repairs the laundry, puts an item into a machine, pays gems to finish it at once, and collects it.</summary>
    void CleanItem()
    {
        RepairAndEnter(BuildingType.CLEANING, "IN_CLEANING");

        // puts the first item into a machine
        var menu = World.Scenes.Find<CleaningController>()!;
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        var machine = menu.Machines[0];
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RunSeconds(0.5f);

        // pays gems to finish the work at once
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSeconds(1);

        // opens the page with the clean item, and collects it
        Press(machine.readyButton.button);
        RunUntil(() => menu.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntil(static () => Mission.CanCollectMission());
        RunSeconds(1);
    }

    /// <summary>Repairs the pawnshop, and sells one item after the other there until the mission is complete.</summary>
    void SellItems()
    {
        RepairAndEnter(BuildingType.PAWNSHOP, "IN_PAWNSHOP");
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        while (!Mission.CanCollectMission())
        {
            // offers the first item that is still in the storage
            Press(shop.inventory.uiItemList.GetItemCells().First(static cell => cell.draggableItem is { IsOutsideList: false }));

            // accepts the offer of the first buyer
            var slot = shop.GetSlots()[0];
            RunUntil(() => slot.GetOfferData() is { HasBuyer: true } && slot.characterGroup.hasEntered);
            Press(slot.checkOfferButton);
            RunSeconds(1.5f);
            Press(shop.offerPopup.acceptOfferButton);
            RunUntil(() => !slot.pawnshopSlotData.HasItem);
            RunSeconds(2.5f);
        }
    }

    /// <summary>Builds one flower bed after the other until the mission is complete.</summary>
    void PlantFlowers()
    {
        while (!Mission.CanCollectMission())
        {
            PressGoThere(CityPages.BuildMenu);
            DragBuildingToLot(FlowersId, City.SelectedLot!.GetId());
            RunUntil(static () => IsCityIdle);

            // waits until the flower bed is finished, which the player must confirm with a tap
            var flowers = City.BuildingsView.Last(static view => view.buildingSaveData!.buildingConfigId == "decoration_flowers_path");
            RunUntil(flowers.CheckEndDateTime);
            Tap(flowers);
            RunUntil(() => flowers.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
            RunSeconds(1);
        }
    }

    /// <summary>Presses "Go there" and plays auctions until the mission is complete.</summary>
    /// <param name="isBidding">True to bid for the first unit of each auction, false to bid for none.</param>
    void PlayAuctions(string page, bool isBidding = true)
    {
        PressGoThere(page);
        while (!Mission.CanCollectMission())
            PlayAuction("coast_1", wantsUnit: unitIndex => isBidding && unitIndex == 0);
    }

    [Fact]
    public void First_chapter_missions_can_be_completed_and_unlock_the_second_chapter()
    {
        // sets the level that the second chapter requires, because the first one leads on to it
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 4;
            state.playerWallet.Coins = 100_000;
            state.playerWallet.energy = 500;
            state.playerInventory.itemsLimitCount = 200;
        });
        DisableNetworthPopups();

        // how each of the six missions is completed
        Action[] missionActions =
        [
            CleanItem,
            SellItems,
            () => PlayAuctions(MapPageNames.Map),
            PlantFlowers,
            () => PlayAuctions(BaseGameplayPin.PAGE_GAMEPLAY_INFO, isBidding: false),
            () => PlayAuctions(MapPageNames.Map),
        ];
        for (var order = 1; order <= missionActions.Length; order++)
        {
            // completes the current mission
            Assert.Equal(1, Mission.chapterOrder);
            Assert.Equal(order, Mission.missionOrder);
            var completeMission = missionActions[order - 1];
            completeMission();
            ReturnToCity();

            // collects the mission's reward, which must be paid once
            var coinsBefore = Player.playerWallet.Coins;
            OpenMissionBoard();
            var isLastMission = order == missionActions.Length;
            if (isLastMission)
            {
                // an ad raises the reward by a fifth
                CollectLastRewardWithAd();
                var raisedReward = (int)MathF.Round(GetRewardCoins(order) * 1.2f);
                Assert.Equal(coinsBefore + raisedReward, Player.playerWallet.Coins);
            }
            else
            {
                CollectReward(nextOrder: order + 1);
                Assert.Equal(coinsBefore + GetRewardCoins(order), Player.playerWallet.Coins);
            }

            Send(new TriggerClosePopup(closeAllPopups: true));
            RunUntil(static () => IsCityIdle);
        }

        AssertSecondChapterHasBegun();
        AssertSameCurrenciesOnServer();

        // the new chapter must still be there after a restart
        ReopenGame();
        RunUntilCityIsIdle();
        AssertSecondChapterHasBegun();
    }

    /// <summary>Collects the reward of a mission, and waits until the next one is shown.</summary>
    void CollectReward(int nextOrder)
    {
        Press(MissionBoard.collectButton);
        RunUntil(() => MissionBoard.mission!.settingsMissionData.order == nextOrder && MissionBoard.goButton.Object.IsActiveInHierarchy);

        // the tab of missions must not show a badge, because there is no more reward to collect
        var missionsTabIndex = HubTasksPageDefinition.AllPages.ToList().FindIndex(static page => page is MissionsPageDefinition);
        var badge = World.Scenes.Find<HubTasksController>()!.tabBadges[missionsTabIndex];
        Assert.False(badge.Object.IsActiveInHierarchy);
    }

    /// <summary>Watches an ad, and continues on the page for the completed chapter until the page for the next one opens.</summary>
    void CollectLastRewardWithAd()
    {
        Assert.Contains(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH), MissionBoard.collectAdButton.text!.Content);
        Press(MissionBoard.collectAdButton);
        WatchAd();
        RunUntilPopupOpens(MissionChapterCompletedMenu.PageName);
        RunSteps(200);
        Press(World.Scenes.FindObject(MissionChapterCompletedMenu.PageName)!.GetInBranch<ButtonUI>()!);
        RunUntilPopupOpens(MissionChapterUnlockedMenu.PageName);
    }

    /// <summary>Returns the coins that a mission of the first chapter brings.</summary>
    static int GetRewardCoins(int missionOrder)
    {
        var settings = GameData.MissionSettings;
        var rewards = settings.GetRewards(settings.GetMissionByOrder(chapterOrder: 1, missionOrder)!.rewardId)!;
        return rewards.First(static reward => reward.GetRewardSubType() == CurrencyType.SC).value;
    }

    static void AssertSecondChapterHasBegun()
    {
        Assert.Equal(2, Mission.chapterOrder);
        Assert.Equal(1, Mission.missionOrder);
        Assert.Equal(MissionStatus.ONGOING, Mission.status);
    }
}
