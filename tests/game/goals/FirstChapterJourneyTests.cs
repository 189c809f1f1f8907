using Tests.Game.Auction;

namespace Tests.Game.Goals;

/// <summary>Tests all missions of the first chapter. The button "Go there" must lead a new player to the place where the mission can be completed.</summary>
public sealed class FirstChapterJourneyTests : AuctionGameTest
{
    /// <summary>The flower bed's card in the build menu, and the flower bed in the city.</summary>
    const string FlowersCardId = "002_flower_bed", FlowersBuildingId = "decoration_flowers_path";

    MissionController MissionBoard => World.Scenes.Find<MissionController>()!;

    static PlayerMissionData Mission => Player.playerMission;

    /// <summary>Opens the notice board from the city, and its tab with the missions.</summary>
    void OpenMissionBoard()
    {
        Press(World.Scenes.Find<HubTasksIconController>()!);
        WaitForPopup(HubTasksController.PageName);

        var missionsTab = World.Scenes.Find<HubTasksController>()!.tabGroup.GetTab("IN_MISSIONS")!;
        Press(missionsTab);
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
        // pays for the repair
        PressGoThere(CityPages.BuildingRepair);
        Press(World.Scenes.Find<CityBuildingRepairView>()!.costButton);
        RunUntil(static () => IsCityIdle);

        // waits until the repair is finished, which the player must confirm with a tap
        var building = City.GetBuildingViewByType(type)!;
        RunUntil(() => building.buildingSaveData!.endDateTime <= GameTimeController.GetServerCurrentTime());
        Tap(building);
        RunUntil(() => building.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
        RunSeconds(1);

        // now the same button must open the page of the building
        PressGoThere(page);
    }

    /// <summary>Repairs the laundry, puts an item into a machine, pays gems to finish it at once, and collects it.</summary>
    void CleanItem()
    {
        RepairAndEnter(BuildingType.CLEANING, "IN_CLEANING");

        // a tap on the first item puts it into the first machine
        var menu = World.Scenes.Find<CleaningController>()!;
        var firstItem = menu.inventory.uiItemList.optionalItemScrollView.myItems[0];
        var firstMachine = menu.Machines[0];
        Press(firstItem);
        WaitForMachine(WorkshopMachineState.Working);
        RunSeconds(0.5f);

        // pays gems to finish the work at once
        Press(firstMachine.hcCostButton.buttonUI.button);
        WaitForMachine(WorkshopMachineState.Finished);
        RunSeconds(1);

        // opens the page with the clean item
        var cleanItemPage = menu.cleaningCollectItemView;
        Press(firstMachine.readyButton.button);
        RunUntil(() => cleanItemPage.page.isPageEnabled);
        RunSeconds(2.5f);

        // collects the item, which must complete the mission
        Press(cleanItemPage.collectItemButton.button);
        RunUntil(static () => Mission.CanCollectMission());
        RunSeconds(1);

        void WaitForMachine(WorkshopMachineState state) => RunUntil(() => firstMachine.machine.State == state);
    }

    /// <summary>Repairs the pawnshop, and sells one item after the other there until the mission is complete.</summary>
    void SellItems()
    {
        RepairAndEnter(BuildingType.PAWNSHOP, "IN_PAWNSHOP");
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        while (!Mission.CanCollectMission())
        {
            // a tap on an item offers it for sale; items that are already on offer aren't in the list any more
            var firstItemInList = shop.inventory.uiItemList.GetItemCells().First(static cell => cell.draggableItem is { IsOutsideList: false });
            Press(firstItemInList);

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
            // the button opens the build menu on a free lot
            PressGoThere(CityPages.BuildMenu);
            DragBuildingToLot(FlowersCardId, City.SelectedLot!.GetId());
            RunUntil(static () => IsCityIdle);

            // waits until the new flower bed is finished, which the player must confirm with a tap
            var flowers = City.BuildingsView.Last(static view => view.buildingSaveData!.buildingConfigId == FlowersBuildingId);
            Func<bool> areFlowersFinished = flowers.CheckEndDateTime;
            RunUntil(areFlowersFinished);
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
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 4; // the second chapter requires this level
            state.playerWallet.Coins = 100_000;
            state.playerWallet.energy = 500;
            state.playerInventory.itemsLimitCount = 200;
        });
        DisableNetworthPopups();

        // each of these missions must pay its reward once, and must be followed by the next one
        Action[] firstMissions =
        [
            CleanItem,
            SellItems,
            () => PlayAuctions(MapPageNames.Map),
            PlantFlowers,
            () => PlayAuctions(BaseGameplayPin.PAGE_GAMEPLAY_INFO, isBidding: false),
        ];
        for (var order = 1; order <= firstMissions.Length; order++)
        {
            CompleteMission(order, firstMissions[order - 1]);
            var coinsBeforeReward = Player.playerWallet.Coins;
            OpenMissionBoard();
            CollectReward(nextOrder: order + 1);
            AssertMissionsTabHasNoBadge();
            Assert.Equal(coinsBeforeReward + GetRewardCoins(order), Player.playerWallet.Coins);
            ClosePopupsInCity();
        }

        // an ad must raise the reward of the last mission by a fifth
        const int lastOrder = 6;
        CompleteMission(lastOrder, () => PlayAuctions(MapPageNames.Map));
        var coinsBeforeAd = Player.playerWallet.Coins;
        OpenMissionBoard();
        CollectLastRewardWithAd();
        var raisedReward = (int)MathF.Round(GetRewardCoins(lastOrder) * 1.2f);
        Assert.Equal(coinsBeforeAd + raisedReward, Player.playerWallet.Coins);
        ClosePopupsInCity();

        // the second chapter must have begun, and must still be there after a restart
        AssertSecondChapterHasBegun();
        AssertSameCurrenciesOnServer();
        ReopenGame();
        RunUntilCityIsIdle();
        AssertSecondChapterHasBegun();
    }

    /// <summary>Completes a mission of the first chapter, which must be the current one, and returns to the city.</summary>
    /// <param name="order">The number of the mission within its chapter.</param>
    void CompleteMission(int order, Action complete)
    {
        Assert.Equal(1, Mission.chapterOrder);
        Assert.Equal(order, Mission.missionOrder);
        complete();
        ReturnToCity();
    }

    void ClosePopupsInCity()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Collects the reward of a mission, and waits until the next one is shown.</summary>
    void CollectReward(int nextOrder)
    {
        Press(MissionBoard.collectButton);
        RunUntil(() => MissionBoard.mission!.settingsMissionData.order == nextOrder && MissionBoard.goButton.Object.IsActiveInHierarchy);
    }

    /// <summary>Checks that the notice board shows no badge for the missions, because there is no reward to collect.</summary>
    void AssertMissionsTabHasNoBadge()
    {
        var missionsTabIndex = HubTasksPageDefinition.AllPages.ToList().FindIndex(static page => page is MissionsPageDefinition);
        var badge = World.Scenes.Find<HubTasksController>()!.tabBadges[missionsTabIndex];
        Assert.False(badge.Object.IsActiveInHierarchy);
    }

    /// <summary>Collects the reward of the chapter's last mission by watching an ad, and waits until the page for the next chapter opens.</summary>
    void CollectLastRewardWithAd()
    {
        // the button must have the icon for ads
        var adIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
        Assert.Contains(adIcon, MissionBoard.collectAdButton.text!.Content);
        Press(MissionBoard.collectAdButton);
        WatchAd();

        // the first button on the page for the completed chapter leads on to the next chapter
        RunUntilPopupOpens(MissionChapterCompletedMenu.PageName);
        RunSteps(200);
        var continueButton = World.Scenes.FindObject(MissionChapterCompletedMenu.PageName)!.GetInBranch<ButtonUI>()!;
        Press(continueButton);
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
