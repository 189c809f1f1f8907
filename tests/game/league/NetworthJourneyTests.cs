using Tests.Game.City;
using Vantor.League;
using Vantor.NetworthViews;

namespace Tests.Game.League;

/// <summary>Tests the levels of a player's net worth, their rewards, and the ranking of the richest players.</summary>
public sealed class NetworthJourneyTests : CityGameTest
{
    void PressButton(string name)
    {
        Press(World.Scenes.FindObject(name)!.GetInBranch<Button>()!);
        StepWorld(60);
    }

    void CloseBoxes()
    {
        var isClosed = false;
        EventManager.Instance.AddListenerOnce<OnAllMysteryBoxClose>(_ => isClosed = true);
        RunUntil(() =>
        {
            if (World.Scenes.FindObject("continue")?.Get<Button>() is { IsInteractable: true } next)
                World.Tap(new Vector3(next.Rect.WorldBounds.Centre, 0));
            return isClosed;
        });
        StepWorld(60);
    }

    [Fact]
    public void New_net_worth_level_opens_a_mystery_box_in_the_city()
    {
        AdvanceClockTo("Mon 12:00");
        // starts with a player who reaches the next net worth level by joining the first league division
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerStatus.statueSquareNetWorth = 450;
            state.playerInfo.username = "Ada";
            state.playerWallet.busTicket = 1;
            state.playerTutorials.GetTutorialStageData(TutorialStageType.CityVisit).hasComplete = false;
        });
        Send(new TriggerClickLeagueButton());
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.DIVISIONS_MENU });
        StepWorld(90);
        PressButton("register");
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.ITEMS_MENU });
        LeagueMenuController.CurrentPage!.CloseLeague();

        RunUntil(static () => City.isCityLoaded && Pages.IsTopPopup(NetworthPageNames.LevelUp));
        CloseBoxes();
        RunUntil(static () => World.Current.Scenes.FindObject("go on") is { IsActiveInHierarchy: true });
        StepWorld(30);
        PressButton("go on");
        RunUntil(static () => IsCityIdle);
        CloseNewCollectionPopups();
        Assert.Equal([2], ServerPlayer.playerMilestones.collectedLevels);

        // opens the page with the rewards of the net worth levels
        PressButton("net worth");
        WaitForPage(NetworthPageNames.MainPage);
        Assert.Equal(NetworthMenu.MenuType.MILESTONES, NetworthMenu.currentMenu);
        PressButton("collect");
        CloseBoxes();
        Assert.Equal([1, 2], ServerPlayer.playerMilestones.collectedLevels.Order());
        Assert.Equal(ServerPlayer.playerMilestones.collectedLevels, Player.playerMilestones.collectedLevels);

        Send(new TriggerChangePage(CityPages.Main));
        RunUntil(static () => IsCityIdle);
        CloseNewCollectionPopups();

        // opens the ranking from the album; the way back must lead to the album first, and from there to the city
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        WaitForPage(CollectionPageNames.CatalogPage);
        RunSeconds(1.5f);
        World.Scenes.Find<CatalogMenuView>()!.OpenMilestonesMenu();
        RunSeconds(1);
        PressButton("richest");
        WaitForPage(NetworthPageNames.MainPage);
        RunSeconds(1);
        GoBack();
        WaitForPage(CollectionPageNames.CatalogPage);
        RunSeconds(1.5f);
        GoBack();
        RunUntil(static () => IsCityIdle);
        PressButton("richest");
        WaitForPage(NetworthPageNames.MainPage);
        Assert.Equal(NetworthMenu.MenuType.RANKING, NetworthMenu.currentMenu);
        Assert.Equal(100, GameData.Get<RuntimeRankingScriptable>().Data.topPlayers.Count);
        PressButton("visit");
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);

        // presses the button for the bus ride, which must lead to the selected player, although it is the first ride
        Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
        RunUntil(static () => Player.isVisitingCity && Pages.currentPage == CityPages.VisitedCity);
        Assert.Equal(GameData.Get<RuntimeRankingScriptable>().Data.topPlayers[0].id, Player.cityVisit.playerId);
    }

    [Fact]
    public void Net_worth_popup_does_not_open_if_its_box_was_already_collected()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerStatus.statueSquareNetWorth = 600;
            state.playerStatus.highestLevelNetworth = 2;
            state.playerMilestones.collectedLevels = [];
        });
        NetworthMenu.OpenPage(NetworthMenu.MenuType.MILESTONES);
        WaitForPage(NetworthPageNames.MainPage);
        Send(new TriggerNetworthLevelUpFeedback(2, 1, false));
        RunSeconds(1);
        Press(World.Scenes.FindAll<MilestoneNetworthItemView>().Find(static bend => bend.milestoneData!.level == 2)!.Object.GetInBranch<ButtonUI>()!);
        CloseBoxes();
        NetworthMenu.Close();
        RunUntil(static () => IsCityIdle);
        RunSeconds(2);
        Assert.False(Pages.HasPopupOpen, Pages.GetCurrentPopup());
        Assert.Equal([2], ServerPlayer.playerMilestones.collectedLevels);
    }

    [Fact]
    public void Net_worth_page_shows_the_current_net_worth_each_time_it_opens()
    {
        StartInCityWith(static state => state.playerStatus.level = 12);
        for (var visit = 0; visit < 2; visit++)
        {
            Player.playerStatus.statueSquareNetWorth += 10;
            NetworthMenu.OpenPage(NetworthMenu.MenuType.MILESTONES);
            WaitForPage(NetworthPageNames.MainPage);
            Assert.Contains($"{Player.playerStatus.GetTotalNetWorth():N0}",
                World.Scenes.Find<MilestonesNetworthMenu>()!.Object.GetAllInBranch<Text>().Select(static text => text.Content));
            NetworthMenu.Close();
            RunUntil(static () => IsCityIdle);
        }

        // makes two mystery boxes available, which the button in the city must show as a number
        Player.playerStatus.highestLevelNetworth = 3;
        Player.playerMilestones.collectedLevels = [1];
        Send(new OnPlayerDataChanged());
        Assert.True(World.Scenes.Find<NetworthBoxesNotificationTrigger>()!.isActive);
        Assert.Equal("2", World.Scenes.Find<NetworthBoxesNotificationTrigger>()!.numberText!.Content);

        // opens the ranking directly, although mystery boxes can be collected
        NetworthMenu.OpenPage(NetworthMenu.MenuType.RANKING);
        WaitForPage(NetworthPageNames.MainPage);

        // opens the report about the player's own net worth, which must also work without a player name
        Press(World.Scenes.FindAll<PlayerRankingItemView>()
            .Find(static view => view.playerRankingData!.isCurrentPlayer)!.Object.Find("report")!.Get<Button>()!);
        RunSeconds(1);
        Assert.Equal("Bidder X", World.Scenes.FindObject("report of another")!.Find("title")!.Get<Text>()!.Content);
        Send(new TriggerClosePopup());
        NetworthMenu.Close();
        RunUntil(static () => IsCityIdle);
        PressButton("richest");
        WaitForPage(NetworthPageNames.MainPage);
        Assert.Equal(NetworthMenu.MenuType.MILESTONES, NetworthMenu.currentMenu);
        NetworthMenu.Close();
        RunUntil(static () => IsCityIdle);

        // sets the highest level, after which the page must say that there is no further mystery box
        Player.playerStatus.levelNetworth = GameData.Get<SettingsMilestoneNetworthScriptable>().Data.GetMaxLevel();
        NetworthMenu.OpenPage(NetworthMenu.MenuType.MILESTONES);
        WaitForPage(NetworthPageNames.MainPage);
        Assert.Contains(StringTables.Get(TextTables.NetworthLevels, "summit"),
            World.Scenes.Find<MilestonesNetworthMenu>()!.Object.GetAllInBranch<Text>().Select(static text => text.Content));
    }

    [Fact]
    public void Leaving_the_net_worth_page_returns_to_the_open_auction_panel()
    {
        StartInCityWith(static state => (state.playerStatus.level, state.playerStatus.highestLevelNetworth) = (12, 50));
        HelperCore.GoToMapPin("Auction_Core_1", skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        PressButton("richest");
        WaitForPage(NetworthPageNames.MainPage);

        // makes a mystery box available; the button above the ranking must then open the page with these boxes
        Player.playerMilestones.collectedLevels = [1];
        Send(new OnPlayerDataChanged());
        PressButton("net worth");
        Assert.NotNull(World.Scenes.Find<MilestonesNetworthMenu>());
        GoBack();
        WaitForPage(MapPageNames.AuctionInfo);

        Send(new TriggerChangePage("IN_SEASON_PASS"));
        WaitForPage("IN_SEASON_PASS");
        GoBack();
        RunUntil(static () => IsCityIdle);
        Tap(City.GetBuildingViewByType(BuildingType.DEPOSIT)!);
        WaitForPage(CityPages.BuildingRadialMenu);
    }
}
