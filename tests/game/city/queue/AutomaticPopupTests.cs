using Tests.Game.Auction;

namespace Tests.Game.City;

/// <summary>Base class for tests that play for a long time, and count the popups that open by themselves meanwhile.</summary>
public abstract class AutomaticPopupTests(SamplePlayerProgress progress, bool isTaught = false) : AuctionGameTest(progress, isTaught)
{
    const double TenMinutesInSeconds = 600;

    /// <summary>The pages that have opened by themselves.</summary>
    protected readonly List<string> openedPages = [];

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

        openedPages.Add(page);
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
    protected int CloseAndCountAutomaticPopups()
    {
        const int StepsPerSecond = GameTime.StepsPerSecond;
        openedPages.Clear();

        // waits for the city's scene, and then for the buildings in it
        RunUntilCityLoaded();
        RunUntil(static () => City.isCityLoaded);

        var idleSteps = 0;
        for (var step = 1; idleSteps < 4 * StepsPerSecond; step++)
        {
            // tries once a second to close the open page
            if (!IsCityIdle && step % StepsPerSecond == 0)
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
    protected int CountPopupsOnReturnAfter(TimeSpan time)
    {
        // allows the daily gifts and the newspaper to open by themselves again
        World.GetSingleton<DailyRewardsPopup.DailyGiftsPopupState>().alreadyQueuedOpening = false;
        LetNewspaperOpen();

        World.SetFocus(false);
        Clock.Advance(time);
        World.SetFocus(true);
        return CloseAndCountAutomaticPopups();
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
        Assert.InRange(CloseAndCountAutomaticPopups(), 0, 2);

        // plays on the first day, comes back on the next one, and plays again
        GiveMoneyAndEnergy();
        AssertFewPopupsOpenInTwentyMinutes();
        Assert.InRange(CountPopupsOnReturnAfter(TimeSpan.FromDays(1)), 1, 2);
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

        // requests the popup, and returns to the city, where it must open. Unlike GoBack, this doesn't wait after the key has been pressed
        Send(new TriggerQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS, canAccumulate: false));
        World.Input.AddEvent(new(InputKind.KeyDown, default, Key: Key.Escape));
        RunUntil(static () => Pages.currentPage == CityPages.Main && Pages.HasPopupOpen);
    }

    /// <summary>Taps a building behind a popup that has just opened by itself.</summary>
    void AssertTapClosesPopupAndSelectsBuilding()
    {
        var selectSystem = World.Scenes.Find<CitySelectSystem>()!;
        var buildingPosition = FindPositionOfIntactBuilding(selectSystem);
        var building = selectSystem.FindBuildingAt(buildingPosition);
        World.Tap(new(buildingPosition, 0));
        RunUntil(() => City.SelectedBuilding == building && !Pages.HasPopupOpen);
    }

    /// <summary>Searches along the diagonal of the screen.</summary>
    Vector2 FindPositionOfIntactBuilding(CitySelectSystem selectSystem) =>
        Enumerable.Range(30, 40).Select(percent => World.Ui.ScreenSizeInPixels * percent / 100)
            .First(position => selectSystem.FindBuildingAt(position) is { buildingSaveData.cityBuildingStatus: BuildingStatus.NORMAL });
}

public sealed class NewPlayerAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.New, isTaught: true)
{
    [Fact]
    public void At_most_two_popups_open_by_themselves_after_each_auction()
    {
        StartFirstAuctionWithoutTutorial();

        // the game may also ask for a rating, as soon as the player reaches level 2
        GameData.Get<SettingsGameReviewScriptable>().Data.startLevel = 2;

        neverSkipsAnimations = true;
        for (var auction = 1; auction <= 6; auction++)
        {
            SetMoneyAndEnergy(coins: 5000, energy: 100);
            var isAlreadyInAuction = auction == 1;
            if (!isAlreadyInAuction)
                EnterAuction();

            var previousLevel = Player.playerStatus.level;
            openedPages.Clear();
            var hasNewCollection = PlayAuctionUntilCityIsQuiet();

            var popupCount = openedPages.Count + (hasNewCollection ? 1 : 0);
            Assert.InRange(popupCount, 0, 2);

            // the popup about a new season may only open if no other popup does
            if (openedPages.Contains(Vantor.CurrentSeason.AnnouncementPopup))
                Assert.Equal(1, popupCount);

            // after a new level, the page about this level must open, and no other one
            if (Player.playerStatus.level > previousLevel)
                Assert.Equal([LevelUpController.IN_LEVEL_UP_PAGE], openedPages);
        }
    }

    /// <summary>Starts the game, which begins with an auction. Ends the tutorial when its pointing hand appears there.</summary>
    void StartFirstAuctionWithoutTutorial()
    {
        // links must not open a web browser
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true;
        StartGame();
        RunUntilCityLoaded();
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        GuidedTutorial.Abort();
    }

    void SetMoneyAndEnergy(int coins, int energy) => ChangePlayer(player =>
    {
        player.playerWallet.Coins = coins;
        player.playerWallet.energy = energy;
    });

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
            PlayUntil(isDone: () =>
            {
                // looks for the announcement before each press of a button, because the press may close it
                wasCollectionAnnounced |= RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
                return IsBackInCity;
            }, wantsUnit: static _ => true);
            RunSteps(1);
            idleSteps = IsBackInCity ? idleSteps + 1 : 0;
        }

        return wasCollectionAnnounced;
    }
}

public sealed class FullAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.Full)
{
    [Fact]
    public void Each_return_to_the_city_opens_only_one_season_popup()
    {
        StartGame();
        LetNewspaperOpen();
        Assert.InRange(CloseAndCountAutomaticPopups(), 0, 2);

        // after a year, more than two pages are waiting, but only two may open at the start of the game
        Assert.Equal(2, CountPopupsOnReturnAfter(TimeSpan.FromDays(365)));

        // two popups about seasons and the league's result are still waiting; each return from a building may open only one of them
        RequestLeagueResult();
        VisitLaundry();
        AssertOnlyThisPopupOpens(Vantor.CurrentSeason.OldRewardsPopup);
        VisitLaundry();
        AssertOnlyThisPopupOpens(Vantor.CurrentSeason.AnnouncementPopup);
        VisitLaundry();
        RunUntil(static () => IsLeaguePageOpen);
    }

    /// <summary>Waits for a popup and closes it. Checks that no other page follows, not even when the player closes the album.</summary>
    void AssertOnlyThisPopupOpens(string popup)
    {
        RunUntilPopupOpens(popup);
        RunSeconds(1);
        Send(new TriggerClosePopup(closeAllPopups: true));

        // opens and closes the album
        Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        RunSeconds(2);
        GoBack();

        RunSeconds(10);
        Assert.Equal(CityPages.Main, Pages.currentPage);
        Assert.Equal("", Pages.GetCurrentPopup());
    }

    [Fact]
    public void League_result_waits_when_the_store_is_opened_during_the_truck_drive()
    {
        StartWhileLeagueIsOpen();
        PlayAuctionUntilTruckDrivesHome();

        // the league's result is ready, but the player opens the store during the drive
        RequestLeagueResult();
        OpenStore();
        RunSeconds(3.5f);

        // when the store closes, the result must still wait, because the player was busy in the city
        GoBack();
        RunSeconds(15);
        Assert.Equal(CityPages.Main, Pages.currentPage);

        // each return to the city opens one waiting page about a season or the league; up to two others may come before the result
        const int MaxReturns = 3;
        for (var returns = 0; returns < MaxReturns && Pages.currentPage == CityPages.Main; returns++)
        {
            VisitLaundry();
            RunSeconds(5);
        }

        Assert.Equal(Vantor.League.LeaguePageNames.MainPage, Pages.currentPage);
    }

    /// <summary>Starts the game on a Monday at noon, because the league is open then.</summary>
    void StartWhileLeagueIsOpen()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCity();
    }

    /// <summary>Plays an auction until the camera follows the truck that brings the items home.</summary>
    void PlayAuctionUntilTruckDrivesHome()
    {
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(() => World.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true }, wantsUnit: static _ => true);
    }

    /// <summary>Presses the city's store button as soon as it can be tapped, and waits until the store has opened.</summary>
    void OpenStore()
    {
        var storeButton = World.Scenes.Find<CityStoreButton>()!.button;
        RunUntil(() => storeButton.CanBeTapped);
        Press(storeButton);
        RunUntilPopupOpens(StorePageNames.Store);
    }

    [Fact]
    public void Closing_an_upgrade_popup_does_not_open_the_queued_league_page()
    {
        StartWhileLeagueIsOpen();
        FinishUpgradeOfLaundryAndReopenGame();

        // the player completes the upgrade with a tap; the league's result is ready when the popup about the upgrade is open
        Tap(Laundry);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        RequestLeagueResult();
        RunSeconds(1);

        // the player closes this popup, and then opens and closes the one with the next upgrade
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        OpenUpgradePopup(Laundry);
        GoBack();

        // a player who taps buildings is busy, so no page may open by itself
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);

        // the league page must open when the player returns from inside a building
        VisitLaundry();
        RunUntil(static () => IsLeaguePageOpen);
    }

    /// <summary>Ends an upgrade of the laundry on the server, and restarts the game, which then loads this change.</summary>
    void FinishUpgradeOfLaundryAndReopenGame()
    {
        ChangePlayer(static player =>
        {
            var laundry = player.playerCity.GetBuildingSaveData(BuildingType.CLEANING)!;
            laundry.endDateTime = GameTimeController.GetServerCurrentTime();
        }, alsoInGame: false);
        ReopenGame();
        RunUntilCityIsIdle();
    }

    static BuildingView Laundry => City.GetBuildingViewByType(BuildingType.CLEANING)!;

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
