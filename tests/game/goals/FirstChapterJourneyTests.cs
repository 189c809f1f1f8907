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
        RunUntil(() => building.buildingSaveData!.endDateTime <= GameTimeController.GetServerCurrentTime());
        Tap(building);
        RunUntil(() => building.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
        RunSeconds(1);
        PressGoThere(page);
    }

    void CleanItem()
    {
        RepairAndEnter(BuildingType.CLEANING, "IN_CLEANING");
        var menu = World.Scenes.Find<CleaningController>()!;
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        var machine = menu.Machines[0];
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RunSeconds(0.5f);
        Press(machine.hcCostButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Finished);
        RunSeconds(1);
        Press(machine.readyButton.button);
        RunUntil(() => menu.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
        Press(menu.cleaningCollectItemView.collectItemButton.button);
        RunUntil(static () => Mission.CanCollectMission());
        RunSeconds(1);
    }

    void SellItems()
    {
        RepairAndEnter(BuildingType.PAWNSHOP, "IN_PAWNSHOP");
        var shop = World.Scenes.Find<PawnshopBuildingMenu>()!;
        while (!Mission.CanCollectMission())
        {
            Press(shop.inventory.uiItemList.GetItemCells().First(static cell => cell.draggableItem is { IsOutsideList: false }));
            var slot = shop.GetSlots()[0];
            RunUntil(() => slot.GetOfferData() is { HasBuyer: true } && slot.characterGroup.hasEntered);
            Press(slot.checkOfferButton);
            RunSeconds(1.5f);
            Press(shop.offerPopup.acceptOfferButton);
            RunUntil(() => !slot.pawnshopSlotData.HasItem);
            RunSeconds(2.5f);
        }
    }

    void PlantFlowers()
    {
        while (!Mission.CanCollectMission())
        {
            PressGoThere(CityPages.BuildMenu);
            DragBuildingToLot(FlowersId, City.SelectedLot!.GetId());
            RunUntil(static () => IsCityIdle);
            var flowers = City.BuildingsView.Last(static view => view.buildingSaveData!.buildingConfigId == "decoration_flowers_path");
            RunUntil(flowers.CheckEndDateTime);
            Tap(flowers);
            RunUntil(() => flowers.GetBuildingStatus() == BuildingStatus.NORMAL && IsCityIdle);
            RunSeconds(1);
        }
    }

    /// <summary>Presses "Go there" and plays auctions until the mission is complete.</summary>
    void PlayAuctions(string page, bool isBidding = true)
    {
        PressGoThere(page);
        while (!Mission.CanCollectMission())
            PlayAuction("coast_1", unit => isBidding && unit == 0);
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
        var missions = GameData.MissionSettings;
        Action[] missionActions = [CleanItem, SellItems, () => PlayAuctions(MapPageNames.Map), PlantFlowers,
            () => PlayAuctions(BaseGameplayPin.PAGE_GAMEPLAY_INFO, isBidding: false), () => PlayAuctions(MapPageNames.Map)];
        for (var order = 1; order <= missionActions.Length; order++)
        {
            Assert.Equal(1, Mission.chapterOrder);
            Assert.Equal(order, Mission.missionOrder);
            missionActions[order - 1]();
            ReturnToCity();

            var coins = Player.playerWallet.Coins;
            OpenMissionBoard();

            // collects the reward of the chapter's last mission with an ad, which raises it
            if (order == missionActions.Length)
            {
                Assert.Contains(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH), MissionBoard.collectAdButton.text!.Content);
                Press(MissionBoard.collectAdButton);
                WatchAd();
            }
            else
                Press(MissionBoard.collectButton);
            if (order < missionActions.Length)
            {
                RunUntil(() => MissionBoard.mission!.settingsMissionData.order == order + 1 && MissionBoard.goButton.Object.IsActiveInHierarchy);
                // the tab of missions must not show a badge, because there is no more reward to collect
                Assert.False(World.Scenes.Find<HubTasksController>()!.tabBadges[HubTasksPageDefinition.AllPages.ToList()
                    .FindIndex(static sheet => sheet is MissionsPageDefinition)].Object.IsActiveInHierarchy);
            }
            else
            {
                RunUntilPopupOpens(MissionChapterCompletedMenu.PageName);
                RunSteps(200);
                Press(World.Scenes.FindObject(MissionChapterCompletedMenu.PageName)!.GetInBranch<ButtonUI>()!);
                RunUntilPopupOpens(MissionChapterUnlockedMenu.PageName);
            }

            var reward = missions.GetRewards(missions.GetMissionByOrder(1, order)!.rewardId)!
                .First(static reward => reward.GetRewardSubType() == CurrencyType.SC).value;
            Assert.Equal(coins + (order == missionActions.Length ? (int)MathF.Round(reward * 1.2f) : reward), Player.playerWallet.Coins);
            Send(new TriggerClosePopup(closeAllPopups: true));
            RunUntil(static () => IsCityIdle);
        }

        Assert.Equal(2, Mission.chapterOrder);
        Assert.Equal(1, Mission.missionOrder);
        Assert.Equal(MissionStatus.ONGOING, Mission.status);
        AssertSameCurrenciesOnServer();

        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(2, Mission.chapterOrder);
        Assert.Equal(1, Mission.missionOrder);
        Assert.Equal(MissionStatus.ONGOING, Mission.status);
    }
}
