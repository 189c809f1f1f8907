using Tests.Game.City;
using Vantor.League;
using Vantor.NetworthViews;

namespace Tests.Game.League;

/// <summary>Tests the levels of a player's net worth, their rewards, and the ranking of the richest players.</summary>
public sealed class NetworthJourneyTests : CityGameTest
{
    void PressButton(string name)
    {
        Press(name);
        RunSeconds(1);
    }

    /// <summary>Opens the net worth page with one of its two tabs: the ranking, or the levels with their mystery boxes.</summary>
    void OpenNetworthPage(NetworthMenu.MenuType tab)
    {
        NetworthMenu.OpenPage(tab);
        WaitForPage(NetworthPageNames.MainPage);
    }

    /// <summary>Presses a button that leads to the net worth page, and waits for the page.</summary>
    void OpenNetworthPageWithButton(string name)
    {
        PressButton(name);
        WaitForPage(NetworthPageNames.MainPage);
    }

    void CloseNetworthPage()
    {
        NetworthMenu.Close();
        RunUntil(static () => IsCityIdle);
    }

    IEnumerable<string?> TextsOfLevelsTab => World.Scenes.Find<MilestonesNetworthMenu>()!.Object.GetAllInBranch<Text>().Select(static text => text.Content);

    /// <summary>The player's own row in the ranking.</summary>
    PlayerRankingItemView OwnRankingRow => World.Scenes.FindAll<PlayerRankingItemView>().Find(static view => view.playerRankingData!.isCurrentPlayer)!;

    [Fact]
    public void New_net_worth_level_opens_a_mystery_box_in_the_city()
    {
        // players can join the league on a Monday. This player then reaches the next net worth level
        AdvanceClockTo("Mon 12:00");
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerStatus.statueSquareNetWorth = 450;
            state.playerInfo.username = "Ada";

            // prepares the first visit to another city, which comes at the end of this test
            state.playerWallet.busTicket = 1;
            state.playerTutorials.GetTutorialStageData(TutorialStageType.CityVisit).hasComplete = false;
        });
        JoinLeague();

        // in the city, the page about the new level must open, and then its mystery box
        RunUntil(static () => City.isCityLoaded && Pages.IsTopPopup(NetworthPageNames.LevelUp));
        CloseBoxes();
        CloseNewLevelPage();
        Assert.Equal([2], ServerPlayer.playerMilestones.collectedLevels);

        // the box of the first level must still be available on the page with all net worth levels
        OpenNetworthPageWithButton("net worth");
        Assert.Equal(NetworthMenu.MenuType.MILESTONES, NetworthMenu.currentMenu);
        PressButton("collect");
        CloseBoxes();
        Assert.Equal([1, 2], ServerPlayer.playerMilestones.collectedLevels.Order());
        Assert.Equal(ServerPlayer.playerMilestones.collectedLevels, Player.playerMilestones.collectedLevels);
        Send(new TriggerChangePage(CityPages.Main));
        RunUntil(static () => IsCityIdle);
        CloseNewCollectionPopups();

        CheckWayBackToAlbum();
        CheckVisitOfRichestPlayer();
    }

    /// <summary>Closes the page about a new net worth level, and the popups about collections that follow.</summary>
    void CloseNewLevelPage()
    {
        RunUntil(static () => World.Current.Scenes.FindObject("go on") is { IsActiveInHierarchy: true });
        RunSeconds(0.5f);
        PressButton("go on");
        RunUntil(static () => IsCityIdle);
        CloseNewCollectionPopups();
    }

    /// <summary>Registers for the first league division, and leaves the league's pages without selecting any items.</summary>
    void JoinLeague()
    {
        Send(new TriggerClickLeagueButton());
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.DIVISIONS_MENU });

        // waits until the page can be used
        RunSeconds(1.5f);
        PressButton("register");

        // when the player is registered, the page for selecting items opens
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.ITEMS_MENU });
        LeagueMenuController.CurrentPage!.CloseLeague();
    }

    /// <summary>Opens the net worth page from the album. The way back must lead to the album first, and from there to the city.</summary>
    void CheckWayBackToAlbum()
    {
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
        RunSeconds(1.5f);

        // opens the net worth levels, and the ranking from there
        World.Scenes.Find<CatalogMenuView>()!.OpenMilestonesMenu();
        RunSeconds(1);
        OpenNetworthPageWithButton("richest");
        RunSeconds(1);

        // leaves both pages
        GoBack();
        WaitForPage(CollectionPageNames.CatalogPage);
        RunSeconds(1.5f);
        GoBackToCity();
    }

    /// <summary>Opens the ranking, and visits the city of the player at the first place.</summary>
    void CheckVisitOfRichestPlayer()
    {
        // opens the ranking, which must list the 100 richest players
        OpenNetworthPageWithButton("richest");
        Assert.Equal(NetworthMenu.MenuType.RANKING, NetworthMenu.currentMenu);
        var ranking = GameData.Get<RuntimeRankingScriptable>();
        Assert.Equal(100, ranking.Data.topPlayers.Count);

        // presses the first "visit" button, and pays for the ride
        PressButton("visit");
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
        RunUntil(static () => Player.isVisitingCity && Pages.currentPage == CityPages.VisitedCity);

        // the first visit usually leads to the city of the tutorial, but from the ranking it must lead to the chosen player
        Assert.Equal(ranking.Data.topPlayers[0].id, Player.cityVisit.playerId);
    }

    [Fact]
    public void Net_worth_popup_does_not_open_if_its_box_was_already_collected()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;

            // this is enough for net worth level 2; the player hasn't collected the mystery box for any level yet
            state.playerStatus.statueSquareNetWorth = 600;
            state.playerStatus.highestLevelNetworth = 2;
            state.playerMilestones.collectedLevels = [];
        });

        // reports the new level 2 while the page with all levels is open, and collects the box of this level there
        OpenNetworthPage(NetworthMenu.MenuType.MILESTONES);
        Send(new TriggerNetworthLevelUpFeedback(newLevel: 2, oldLevel: 1));
        RunSeconds(1);
        var secondLevel = World.Scenes.FindAll<MilestoneNetworthItemView>().Find(static view => view.milestoneData!.level == 2)!;
        Press(secondLevel.Object.GetInBranch<ButtonUI>()!);
        CloseBoxes();

        // back in the city, no popup may offer the same box again
        CloseNetworthPage();
        RunSeconds(2);
        Assert.False(Pages.HasPopupOpen, Pages.GetCurrentPopup());

        // the box of level 1 is still waiting
        Assert.Equal([2], ServerPlayer.playerMilestones.collectedLevels);
    }

    [Fact]
    public void Net_worth_page_shows_the_current_net_worth_each_time_it_opens()
    {
        StartInCityWith(static state => state.playerStatus.level = 12);

        // raises the net worth before each of two visits; the page must show the new value
        for (var visit = 0; visit < 2; visit++)
        {
            Player.playerStatus.statueSquareNetWorth += 10;
            OpenNetworthPage(NetworthMenu.MenuType.MILESTONES);
            Assert.Contains($"{Player.playerStatus.GetTotalNetWorth():N0}", TextsOfLevelsTab);
            CloseNetworthPage();
        }

        // the boxes of levels 2 and 3 can be collected, so the button in the city must show a 2
        Player.playerStatus.highestLevelNetworth = 3;
        Player.playerMilestones.collectedLevels = [1];
        Send(new OnPlayerDataChanged());
        var boxBadge = World.Scenes.Find<NetworthBoxesNotificationTrigger>()!;
        Assert.True(boxBadge.isActive);
        Assert.Equal("2", boxBadge.numberText!.Content);

        // the ranking must be the one that the page has just loaded
        OpenNetworthPage(NetworthMenu.MenuType.RANKING);
        Assert.Same(GameData.Get<RuntimeRankingScriptable>().Data.player, OwnRankingRow.playerRankingData);

        // there, the report about the player's own net worth must also open without a player name
        OpenReportAboutPlayer();
        Assert.Equal("Bidder X", World.Scenes.FindObject("report of another")!.Find("title")!.Get<Text>()!.Content);
        Send(new TriggerClosePopup());
        CloseNetworthPage();

        // the button for the ranking must lead to the mystery boxes, because some can be collected
        OpenNetworthPageWithButton("richest");
        Assert.Equal(NetworthMenu.MenuType.MILESTONES, NetworthMenu.currentMenu);
        CloseNetworthPage();

        // at the highest level, the page must say that there is no further mystery box
        Player.playerStatus.levelNetworth = GameData.Get<SettingsMilestoneNetworthScriptable>().Data.GetMaxLevel();
        OpenNetworthPage(NetworthMenu.MenuType.MILESTONES);
        Assert.Contains(StringTables.Get(TextTables.NetworthLevels, "summit"), TextsOfLevelsTab);
    }

    /// <summary>Presses the button in the player's own row of the ranking. It opens a report about the player's net worth.</summary>
    void OpenReportAboutPlayer()
    {
        Press(OwnRankingRow.Object.Find("report")!.Get<Button>()!);
        RunSeconds(1);
    }

    [Fact]
    public void Leaving_the_net_worth_page_returns_to_the_open_auction_panel()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerStatus.highestLevelNetworth = 50; // otherwise, popups about new levels would open
        });

        // opens the panel of an auction on the map, and from there the page about the net worth
        HelperCore.GoToGameplayPin(auctionId: null, "Auction_Core_1", skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        OpenNetworthPageWithButton("richest");
        OpenNetworthPage(NetworthMenu.MenuType.RANKING); // changes the tab

        // of 50 mystery boxes, the player has only collected the first one, so this button must open the tab with the boxes
        Player.playerMilestones.collectedLevels = [1];
        Send(new OnPlayerDataChanged());
        PressButton("net worth");
        Assert.NotNull(World.Scenes.Find<MilestonesNetworthMenu>());

        // the way back must lead to the auction's panel
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);

        AssertSeasonPassLeadsBackToCity();
    }

    /// <summary>Opens the season pass from the map, and goes back. The player must then be in the city, which must accept taps again.</summary>
    void AssertSeasonPassLeadsBackToCity()
    {
        Send(new TriggerChangePage("IN_SEASON_PASS"));
        WaitForPage("IN_SEASON_PASS");
        GoBackToCity();
        Tap(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        WaitForPage(CityPages.BuildingRadialMenu);
    }
}
