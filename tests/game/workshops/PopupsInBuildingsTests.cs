namespace Tests.Game.Workshops;

/// <summary>Tests popups of the city that can also open inside buildings. They must not change the building's page below them.</summary>
public sealed class PopupsInBuildingsTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    static BuildingSaveData StorageBuilding => Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.DEPOSIT)!;

    UIBasePage GetOpenSubPage() =>
        World.Scenes.FindAll<UISubPagesController>().SelectMany(static pages => pages.controlledPages).Single(static page => page.isPageEnabled);

    void OpenAndCloseNoticeBoard()
    {
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        RunUntil(static () => Pages.GetCurrentPopup() == HubTasksController.PageName);
        RunSteps(90);
        GoBack();
        RunSteps(90);
    }

    [Fact]
    public void Notice_board_does_not_change_the_market_page_below_it()
    {
        StartInWorkshop<BaseBuildingMenu>(BuildingType.GLOBALMARKET);
        RunSteps(300);
        var shown = GetOpenSubPage();
        OpenAndCloseNoticeBoard();
        Assert.Equal(shown, GetOpenSubPage());
    }

    [Fact]
    public void Notice_board_does_not_hide_the_items_of_the_storage_below_it()
    {
        var menu = StartInWorkshop<StorageBuildingMenu>(BuildingType.DEPOSIT);
        RunSteps(300);
        OpenAndCloseNoticeBoard();
        Assert.True(menu.itemTab.IsActiveInHierarchy);
        Assert.True(menu.uiItemCard.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Season_relic_link_opens_its_auction_from_inside_a_building()
    {
        StartInWorkshop<BaseBuildingMenu>(BuildingType.CLEANING);
        RunSteps(300);
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        RunSteps(120);
        World.Scenes.Find<HubTasksController>()!.tabGroup.SetSelectedTab(RelicsPageDefinition.RelicsPageName, forceRefresh: true);
        RunSteps(200);
        Press(World.Scenes.FindAll<RelicItemView>().Find(static bill => bill.goButton.Object.IsActiveInHierarchy)!.goButton);
        RunUntil(static () => Pages.currentPage == MapPageNames.AuctionInfo);
    }

    [Fact]
    public void Storage_can_be_upgraded_from_inside_the_scrapyard()
    {
        StartInCityWith(static state =>
        {
            (state.playerStatus.level, state.playerWallet.sc, state.playerWallet.hc) = (50, 9_000_000, 90_000);
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 5_000);
            var storage = state.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.DEPOSIT)!;
            (storage.level, storage.minorLevel) = (1, DataContainers.Get<DatabaseBuildingsScriptable>()
                .GetBuildingPathByBuildingType(BuildingType.DEPOSIT)!.Data.GetSettingsBuildingByLevel(1)!.Data.GetLastMinorLevel());
        });
        var menu = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        RunSteps(300);
        menu.dismantleFrameMenu.itemTopHud.OpenStorageUpgrade();
        RunSteps(90);
        var (rise, experience) = (World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView, Player.playerStatus.experience);
        Press(rise.completeBtTransition);
        RunUntil(() => rise.hurryUpBtTransition.hasEntered);
        RunSteps(90);
        Press(rise.hurryUpBt);
        RunUntil(() => rise.readyBtTransition.hasEntered);
        RunSteps(90);
        Press(rise.readyBtTransition);
        RunUntil(static () => World.Current.Scenes.Find<UpgradeCompletedBuildingView>() is { Object.IsActiveInHierarchy: true });
        RunUntil(() => Player.playerStatus.experience > experience);
        Assert.Equal(2, StorageBuilding.level);
        RunSteps(90);
        GoBack();
        RunSteps(90);
        Assert.Equal((BuildingPageRegistry.GetPageName(BuildingType.DISMANTLE), false), (Pages.currentPage, Pages.HasPopupOpen));
        // the scrapyard must still be the selected building, although another one was upgraded
        Assert.Equal(BuildingType.DISMANTLE, DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.buildingSaveData?.buildingType);
    }
}
