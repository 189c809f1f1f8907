namespace Tests.Game.Workshops;

/// <summary>Tests popups of the city that can also open inside buildings. They must not change the building's page below them.</summary>
public sealed class PopupsInBuildingsTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    static BuildingSaveData FindStorageBuilding(PlayerData player) =>
        player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.DEPOSIT)!;

    UIBasePage GetOpenSubPage() =>
        World.Scenes.FindAll<UISubPagesController>().SelectMany(static pages => pages.controlledPages).Single(static page => page.isPageEnabled);

    void OpenAndCloseNoticeBoard()
    {
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1.5f);
        GoBack();
        RunSeconds(1.5f);
    }

    [Fact]
    public void Notice_board_does_not_change_the_market_page_below_it()
    {
        StartInWorkshop<BaseBuildingMenu>(BuildingType.GLOBALMARKET);
        RunSeconds(5);
        var subPageBefore = GetOpenSubPage();
        OpenAndCloseNoticeBoard();
        Assert.Equal(subPageBefore, GetOpenSubPage());
    }

    [Fact]
    public void Notice_board_does_not_hide_the_items_of_the_storage_below_it()
    {
        var menu = StartInWorkshop<StorageBuildingMenu>(BuildingType.DEPOSIT);
        RunSeconds(5);
        OpenAndCloseNoticeBoard();
        Assert.True(menu.itemTab.IsActiveInHierarchy);
        Assert.True(menu.uiItemCard.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Season_relic_link_opens_its_auction_from_inside_a_building()
    {
        StartInWorkshop<BaseBuildingMenu>(BuildingType.CLEANING);
        RunSeconds(5);

        // opens the notice board at its missions
        HubTasksController.OpenBoard(HubTasksTab.MISSIONS);
        RunSeconds(2);

        // changes to the tab with the season's relics
        var noticeBoard = World.Scenes.Find<HubTasksController>()!;
        noticeBoard.tabGroup.SetSelectedTab(RelicsPageDefinition.RelicsPageName, forceRefresh: true);
        RunSteps(200);

        // some relics have a button that leads to their auction
        var relicWithLink = World.Scenes.FindAll<RelicItemView>().Find(static relic => relic.goButton.Object.IsActiveInHierarchy)!;
        Press(relicWithLink.goButton);
        RunUntil(static () => Pages.currentPage == MapPageNames.AuctionInfo);
    }

    [Fact]
    public void Storage_can_be_upgraded_from_inside_the_scrapyard()
    {
        StartInCityWith(PrepareStorageUpgradeToLevel2);
        var menu = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        RunSeconds(5);

        // upgrades the storage
        menu.dismantleFrameMenu.itemTopHud.OpenStorageUpgrade();
        RunSeconds(1.5f);
        var upgradeView = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        var experienceBefore = Player.playerStatus.experience;
        Press(upgradeView.completeBtTransition);
        FinishUpgradeForGems(upgradeView);

        // a popup must show the new level, and the player must get experience
        RunUntil(static () => World.Current.Scenes.Find<UpgradeCompletedBuildingView>() is { Object.IsActiveInHierarchy: true });
        RunUntil(() => Player.playerStatus.experience > experienceBefore);
        Assert.Equal(2, FindStorageBuilding(Player).level);
        RunSeconds(1.5f);

        // the scrapyard must be open below the popup, and must still be the selected building
        GoBack();
        RunSeconds(1.5f);
        Assert.Equal(BuildingPageRegistry.GetPageName(BuildingType.DISMANTLE), Pages.currentPage);
        Assert.False(Pages.HasPopupOpen);
        Assert.Equal(BuildingType.DISMANTLE, GameData.SelectedBuilding.buildingSaveData?.buildingType);
    }

    /// <summary>Completes all minor levels of the storage's first level. Gives the player everything that the upgrade to level 2 needs.</summary>
    static void PrepareStorageUpgradeToLevel2(PlayerData state)
    {
        PrepareForUpgrades(state);
        var storagePath = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.DEPOSIT)!.Data;
        var storage = FindStorageBuilding(state);
        storage.level = 1;
        storage.minorLevel = storagePath.GetSettingsBuildingByLevel(1)!.Data.GetLastMinorLevel();
    }
}
