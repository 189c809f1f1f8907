using Tests.Game.Auction;

namespace Tests.Game.City;

/// <summary>Base class for tests that play for a long time, and count the popups that open by themselves meanwhile.</summary>
public abstract class AutomaticPopupTests(SamplePlayerProgress progress, bool isTaught = false) : AuctionGameTest(progress, isTaught)
{
    const double TenMinutesInSeconds = 600;

    protected readonly List<(string Page, double Time)> openedPages = [];
    readonly List<string> unsolicitedPages = [], interruptingPages = [];
    readonly HashSet<string> queuedPages = [];

    /// <summary>The event manager that already has the listeners of this test.</summary>
    EventManager? observedEventManager;

    /// <summary>Adds the listeners that record opened pages. They are needed again after each restart, because the game then has a new event manager.</summary>
    protected override void OnStepWhileWaiting()
    {
        var currentEventManager = EventManager.InstanceOrNull;
        if (currentEventManager is null || currentEventManager == observedEventManager)
            return;

        observedEventManager = currentEventManager;
        currentEventManager.AddListener<TriggerQueuedUIPage>(page => queuedPages.Add(page.targetPage));
        currentEventManager.AddListener<TriggerOpenPopup>(popup => RecordOpenedPage(popup.targetPopup));
        currentEventManager.AddListener<TriggerChangePage>(page => RecordOpenedPage(page.pageState));
    }

    /// <summary>Records a page if it has opened by itself.</summary>
    void RecordOpenedPage(string page)
    {
        // only pages that open by themselves have waited in a queue
        var hasOpenedByItself = queuedPages.Remove(page);
        if (!hasOpenedByItself)
            return;

        openedPages.Add((page, World.Time.UnscaledSeconds));
        var isPlayerBusy = HelperCore.HasTutorial() || World.Input.Touches.Count > 0 || Auction.hasEntered || IsTruckInView;
        if (isPlayerBusy)
            interruptingPages.Add(page);

        // news, offers and questions are unsolicited; rewards and results aren't
        var definition = ScenePages.GetDefinitions(World).First(definition => definition.Name == page);
        if (definition.QueueSettings?.Kind == QueuedPageKind.Unsolicited)
            unsolicitedPages.Add(page);
    }

    /// <summary>True while the camera follows the truck that brings home the items of an auction.</summary>
    bool IsTruckInView =>
        World.Scenes.Find<AnimatedTruckView>() is { } truck && World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera == truck.virtualCamera;

    /// <summary>Closes the pages that open by themselves, until the city has been free for four seconds. Returns the number of these pages.</summary>
    protected int WaitForQuietCity()
    {
        const int StepsPerSecond = GameTime.StepsPerSecond;
        openedPages.Clear();
        RunUntilCityLoaded();
        RunUntil(static () => City.isCityLoaded);

        var idleSteps = 0;
        for (var step = 1; idleSteps < 4 * StepsPerSecond; step++)
        {
            // tries once a second to close the open page
            var isPageOpen = idleSteps == 0;
            if (isPageOpen && step % StepsPerSecond == 0)
                TryClosePage(second: step / StepsPerSecond);

            RunSteps(1);
            idleSteps = IsCityIdle ? idleSteps + 1 : 0;
        }

        return openedPages.Count;
    }

    /// <summary>Presses the button that leads on from the open page. Without such a button, presses Enter, or Escape in each fourth second.</summary>
    void TryClosePage(int second)
    {
        var fallbackKey = second % 4 == 0 ? Key.Escape : Key.Enter;
        PressContinueButton(wantsUnit: false, fallbackKey);
    }

    /// <summary>
    /// Puts the game into the background for some time, so that it restarts. Returns the number of popups that open by themselves afterwards.
    /// </summary>
    protected int ReturnAfter(TimeSpan time)
    {
        // allows the daily gifts and the newspaper to open by themselves again
        World.GetSingleton<DailyRewardsPopup.DailyGiftsPopupState>().alreadyQueuedOpening = false;
        LetNewspaperOpen();

        World.SetFocus(false);
        Clock.Advance(time);
        World.SetFocus(true);
        return WaitForQuietCity();
    }

    /// <summary>Allows the newspaper to open by itself. <see cref="GameTest.StartGame"/> prevents it otherwise.</summary>
    protected void LetNewspaperOpen() => World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;

    /// <summary>
    /// Plays two auctions, and then visits buildings and the map until twenty minutes are over. Meanwhile, at most two unsolicited pages may open, and no page
    /// while the player is busy.
    /// </summary>
    protected void AssertFewPopupsOpenInTwentyMinutes()
    {
        // removes some items, so that the storage has room for those that the player wins
        ChangePlayer(static player => player.playerInventory.itemsData.RemoveRange(0, 12));
        unsolicitedPages.Clear();

        // opens the question about notifications now, because it would interrupt the truck's drive otherwise
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));

        var endTime = World.Time.UnscaledSeconds + 2 * TenMinutesInSeconds;
        for (var round = 1; World.Time.UnscaledSeconds < endTime; round++)
        {
            var playsAuction = round <= 2;
            if (playsAuction)
                PlayAuction("coast_1", wantsUnit: static unitIndex => unitIndex == 0);
            VisitBuildingsAndMap();
        }

        Assert.Empty(interruptingPages);
        Assert.InRange(unsolicitedPages.Count, 0, 2);
    }

    void VisitBuildingsAndMap()
    {
        foreach (var building in (BuildingType[])[BuildingType.CLEANING, BuildingType.PAWNSHOP])
        {
            EnterBuilding(building);
            RunSeconds(30);
            PressEscapeUntilCity();
        }

        Send(new TriggerChangePage(MapPageNames.Map));
        RunSeconds(20);
        PressEscapeUntilCity();
        RunSeconds(30);
    }

    void PressEscapeUntilCity()
    {
        for (var presses = 0; !IsCityIdle; presses++)
        {
            Assert.True(presses < 20, DescribeOpenPage());
            Press(Key.Escape);
        }
    }
}

public sealed class MiddleAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.Middle)
{
    [Fact]
    public void At_most_two_popups_open_by_themselves_at_start_and_during_play()
    {
        StartGame();
        LetNewspaperOpen();
        var popupsAtFirstStart = WaitForQuietCity();
        Assert.InRange(popupsAtFirstStart, 0, 2);

        // plays on the first day, comes back on the next one, and plays again
        GiveMoneyAndEnergy();
        AssertFewPopupsOpenInTwentyMinutes();
        var popupsOnNextDay = ReturnAfter(TimeSpan.FromDays(1));
        Assert.InRange(popupsOnNextDay, 1, 2);
        AssertFewPopupsOpenInTwentyMinutes();

        // a tap on the city must win over a popup that opens at the same moment
        OpenQueuedPopupAfterVisitToLaundry();
        AssertTapClosesPopupAndSelectsBuilding();
    }

    void OpenQueuedPopupAfterVisitToLaundry()
    {
        // stays in the laundry for eleven minutes, because an unsolicited popup must wait ten minutes after the previous one
        EnterBuilding(BuildingType.CLEANING);
        for (var minute = 1; minute <= 11; minute++)
            RunSeconds(60);

        // requests the popup, and returns to the city, where it must open
        Send(new TriggerQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS, canAccumulate: false));
        World.Input.AddEvent(new(InputKind.KeyDown, default, Key: Key.Escape));
        RunUntil(static () => Pages.currentPage == CityPages.Main && Pages.HasPopupOpen);
    }

    /// <summary>Taps a building behind a popup that has just opened by itself.</summary>
    void AssertTapClosesPopupAndSelectsBuilding()
    {
        var select = World.Scenes.Find<CitySelectSystem>()!;
        var buildingPosition = FindPositionOfIntactBuilding(select);
        var building = select.FindBuildingAt(buildingPosition);
        World.Tap(new(buildingPosition, 0));
        RunUntil(() => City.SelectedBuilding == building && !Pages.HasPopupOpen);
    }

    /// <summary>Searches along the diagonal of the screen.</summary>
    Vector2 FindPositionOfIntactBuilding(CitySelectSystem select) =>
        Enumerable.Range(30, 40).Select(percent => World.Ui.ScreenSizeInPixels * percent / 100)
            .First(position => select.FindBuildingAt(position) is { buildingSaveData.cityBuildingStatus: BuildingStatus.NORMAL });
}

public sealed class NewPlayerAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.New, isTaught: true)
{
    [Fact]
    public void At_most_two_popups_open_by_themselves_after_each_auction()
    {
        // links must not open a web browser
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true;
        StartGame();
        RunUntilCityLoaded();
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        GuidedTutorial.Abort();

        // lets the game ask for a rating at every new level
        var review = GameData.Get<SettingsGameReviewScriptable>().Data;
        review.startLevel = 2;

        neverSkipsAnimations = true;
        for (var auction = 0; auction < 6; auction++)
        {
            ChangePlayer(static player =>
            {
                player.playerWallet.Coins = 5000;
                player.playerWallet.energy = 100;
            });

            // the game begins with an auction, so the player has already entered the first one
            if (auction > 0)
                EnterAuction();

            var previousLevel = Player.playerStatus.level;
            openedPages.Clear();
            var hasNewCollection = PlayAuctionUntilCityIsQuiet();

            var popupCount = openedPages.Count + (hasNewCollection ? 1 : 0);
            Assert.InRange(popupCount, 0, 2);

            // the popup about a new season must wait for another time if other popups have already opened
            var hasSeasonPopup = openedPages.Exists(static page => page.Page == Vantor.CurrentSeason.AnnouncementPopup);
            Assert.False(hasSeasonPopup && popupCount > 1, "the season popup must wait if other popups have opened");

            // after a new level, no other page may open
            if (Player.playerStatus.level > previousLevel)
                Assert.Equal([LevelUpController.IN_LEVEL_UP_PAGE], openedPages.Select(static page => page.Page));
        }
    }

    /// <summary>
    /// Plays the auction, and bids for every unit. Then waits until the city has been free for ten seconds. Returns whether a new collection was announced.
    /// </summary>
    bool PlayAuctionUntilCityIsQuiet()
    {
        var wasCollectionAnnounced = false;
        var idleSteps = 0;
        while (idleSteps < 10 * GameTime.StepsPerSecond)
        {
            // this ends immediately while the city is free
            PlayUntil(IsBackAfterCheckingAnnouncement, wantsUnit: static _ => true);
            RunSteps(1);
            idleSteps = IsBackInCity ? idleSteps + 1 : 0;
        }

        return wasCollectionAnnounced;

        // called before each press of a button, because the press may close the announcement
        bool IsBackAfterCheckingAnnouncement()
        {
            wasCollectionAnnounced |= RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
            return IsBackInCity;
        }
    }
}

public sealed class FullAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.Full)
{
    [Fact]
    public void Each_return_to_the_city_opens_only_one_season_popup()
    {
        StartGame();
        LetNewspaperOpen();
        Assert.InRange(WaitForQuietCity(), 0, 2);

        // after a year, more than two pages are waiting, but only two may open at the start of the game
        Assert.Equal(2, ReturnAfter(TimeSpan.FromDays(365)));

        // two popups about seasons and the league's result are waiting now; only one of these three may open on each return to the city
        RequestLeagueResult();
        VisitLaundry();
        foreach (var popup in (string[])[Vantor.CurrentSeason.OldRewardsPopup, Vantor.CurrentSeason.AnnouncementPopup])
        {
            RunUntilPopupOpens(popup);
            RunSeconds(1);
            Send(new TriggerClosePopup(closeAllPopups: true));

            // opens and closes the album; this must not count as a return to the city, so the next page must still wait
            Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
            RunSeconds(2);
            GoBack();
            RunSeconds(10);
            Assert.Equal(CityPages.Main, Pages.currentPage);
            Assert.Equal("", Pages.GetCurrentPopup());

            // returns to the city from a building, after which the next page must open
            VisitLaundry();
        }

        RunUntil(static () => IsLeaguePageOpen);
    }

    [Fact]
    public void League_result_waits_when_the_store_is_opened_during_the_truck_drive()
    {
        // on a Monday at noon, the league is open
        AdvanceClockTo("Mon 12:00");
        StartInCity();

        // plays an auction until the camera follows the truck that brings the items home
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(() => World.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true }, wantsUnit: static _ => true);

        // requests the league's result, and opens the store while the truck drives home
        RequestLeagueResult();
        var store = World.Scenes.Find<CityStoreButton>()!.Object.GetAllInBranch<Button>().Find(static button => button.Object.Name == "store")!;
        RunUntil(() => store.CanBeTapped);
        Press(store);
        RunUntilPopupOpens(StorePageNames.Store);
        RunSeconds(3.5f);

        // closes the store; the result must still wait, because the player was busy in the city
        GoBack();
        RunSeconds(15);
        Assert.Equal(CityPages.Main, Pages.currentPage);

        // the result must open after one of the next returns to the city
        for (var attempts = 0; Pages.currentPage == CityPages.Main; attempts++)
        {
            Assert.True(attempts < 3, "the league's result never comes");
            VisitLaundry();
            RunSeconds(5);
        }

        Assert.Equal(Vantor.League.LeaguePageNames.MainPage, Pages.currentPage);
    }

    [Fact]
    public void Closing_an_upgrade_popup_does_not_open_the_queued_league_page()
    {
        // on a Monday at noon, the league is open
        AdvanceClockTo("Mon 12:00");
        StartInCity();

        // ends an upgrade of the laundry on the server, and restarts the game, which then loads this change
        ChangePlayer(static player =>
        {
            var laundry = player.playerCity.GetBuildingSaveData(BuildingType.CLEANING)!;
            laundry.endDateTime = GameTimeController.GetServerCurrentTime();
        }, alsoInGame: false);
        ReopenGame();
        RunUntilCityIsIdle();

        // completes the upgrade with a tap, requests the league's result, and closes the popup about the upgrade
        Tap(City.GetBuildingViewByType(BuildingType.CLEANING)!);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        RequestLeagueResult();
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);

        // opens the popup with the laundry's next upgrade, and closes it again; the result must still wait, because the player has tapped buildings
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.CLEANING)!);
        GoBack();
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);

        // the result must open after the player has been inside a building
        VisitLaundry();
        RunUntil(static () => IsLeaguePageOpen);
    }

    static bool IsLeaguePageOpen => Pages.currentPage == Vantor.League.LeaguePageNames.MainPage;

    /// <summary>Requests the page with the league's result, as the game does after a league week. It opens by itself as soon as it may.</summary>
    static void RequestLeagueResult() => Send(new TriggerQueuedUIPage(Vantor.League.LeaguePageNames.MainPage, canAccumulate: false));

    /// <summary>Enters the laundry, and returns to the city. One of the waiting pages may then open by itself.</summary>
    void VisitLaundry()
    {
        EnterBuilding(BuildingType.CLEANING);
        RunSeconds(5);
        GoBack();
    }
}
