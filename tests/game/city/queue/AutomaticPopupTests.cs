using Tests.Game.Auction;

namespace Tests.Game.City;

/// <summary>Base class for tests that play for a long time, and count the popups that open by themselves meanwhile.</summary>
public abstract class AutomaticPopupTests(SamplePlayerProgress progress, bool isTaught = false) : AuctionGameTest(progress, isTaught)
{
    const double TenMinutesInSeconds = 600;

    protected readonly List<(string Page, double Time)> openedPages = [];
    readonly List<string> unsolicitedPages = [], interruptingPages = [];
    readonly HashSet<string> queuedPages = [];
    EventManager? eventManager;

    /// <summary>Listens for opened pages. It does so again after each restart, because the game then has a new event manager.</summary>
    protected override void OnStepWhileWaiting()
    {
        if (EventManager.InstanceOrNull is not { } now || now == eventManager)
            return;

        eventManager = now;
        now.AddListener<TriggerQueuedUIPage>(page => queuedPages.Add(page.targetPage));
        now.AddListener<TriggerOpenPopup>(popup => RecordOpenedPage(popup.targetPopup));
        now.AddListener<TriggerChangePage>(page => RecordOpenedPage(page.pageState));
    }

    void RecordOpenedPage(string page)
    {
        if (!queuedPages.Remove(page))
            return;

        openedPages.Add((page, World.Time.UnscaledSeconds));
        if (HelperCore.HasTutorial() || World.Input.Touches.Count > 0 || Auction.hasEntered || IsTruckInView)
            interruptingPages.Add(page);
        if (ScenePages.GetDefinitions(World).First(plan => plan.Name == page).QueueSettings is (QueuedPageKind.Unsolicited, _))
            unsolicitedPages.Add(page);
    }

    /// <summary>True while the camera follows the truck that brings home the items of an auction.</summary>
    bool IsTruckInView =>
        World.Scenes.Find<AnimatedTruckView>() is { } truck && World.Scenes.Find<CameraManager>()?.activeSecondaryVirtualCamera == truck.virtualCamera;

    /// <summary>Closes everything that opens by itself, until the city has been free for four seconds. Returns the number of popups.</summary>
    protected int WaitForQuietCity()
    {
        openedPages.Clear();
        RunUntilCityLoaded();
        RunUntil(static () => City.isCityLoaded);
        for (var (quiet, steps) = (0, 0); quiet < 240; quiet = IsCityIdle ? quiet + 1 : 0, steps++)
        {
            if (quiet == 0 && steps % 60 == 59)
                PressContinueButton(wantsUnit: false, steps % 240 == 239 ? Key.Escape : Key.Enter);
            RunSteps(1);
        }

        return openedPages.Count;
    }

    /// <summary>
    /// Puts the game into the background for some time, so that it restarts. Returns the number of popups that open by themselves afterwards.
    /// </summary>
    protected int ReturnAfter(TimeSpan time)
    {
        World.GetSingleton<DailyRewardsPopup.DailyGiftsPopupState>().alreadyQueuedOpening =
            World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;
        World.SetFocus(false);
        Clock.Advance(time);
        World.SetFocus(true);
        return WaitForQuietCity();
    }

    /// <summary>Plays auctions and visits a workshop, the map and the store for twenty minutes. Only two popups may open by themselves meanwhile.</summary>
    protected void PlayForTwentyMinutes()
    {
        // removes some items, so that the storage has room for those that the player wins
        ChangePlayer(static player => player.playerInventory.itemsData.RemoveRange(0, 12));
        unsolicitedPages.Clear();

        // asks about notifications now, because this question would interrupt the truck's drive otherwise
        Send(new TriggerPopupAskTurnOnNotifications(ignoreValidation: true));
        var startTime = World.Time.UnscaledSeconds;
        for (var round = 0; World.Time.UnscaledSeconds < startTime + 2 * TenMinutesInSeconds; round++)
        {
            if (round < 2)
                PlayAuction("coast_1", static unit => unit == 0);
            foreach (var building in (BuildingType[])[BuildingType.CLEANING, BuildingType.PAWNSHOP])
            {
                HelperCity.GoDirectlyTo(building, true, true);
                RunSeconds(30);
                PressEscapeUntilCity();
            }

            Send(new TriggerChangePage(MapPageNames.Map));
            RunSeconds(20);
            PressEscapeUntilCity();
            RunSeconds(30);
        }

        Assert.Empty(interruptingPages);
        Assert.InRange(unsolicitedPages.Count, 0, 2);
    }

    void PressEscapeUntilCity()
    {
        for (var keys = 0; !IsCityIdle; keys++)
        {
            Assert.True(keys < 20, DescribeOpenPage());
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
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;
        Assert.InRange(WaitForQuietCity(), 0, 2);
        GiveMoneyAndEnergy();
        PlayForTwentyMinutes();
        Assert.InRange(ReturnAfter(TimeSpan.FromDays(1)), 1, 2);
        PlayForTwentyMinutes();

        // waits until a popup may open by itself again, and taps a building just when it opens; the popup must close, and the tap select the building
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        for (var minutes = 0; minutes < 11; minutes++)
            RunSeconds(60);
        Send(new TriggerQueuedUIPage(LocalNotificationController.POPUP_ASK_TURN_ON_NOTIFICATIONS, canAccumulate: false));
        World.Input.AddEvent(new(InputKind.KeyDown, default, Key: Key.Escape));
        RunUntil(static () => Pages.currentPage == CityPages.Main && Pages.HasPopupOpen);
        var select = World.Scenes.Find<CitySelectSystem>()!;
        var position = Enumerable.Range(30, 40).Select(percent => World.Ui.ScreenSizeInPixels * percent / 100)
            .First(pixel => select.FindBuildingAt(pixel) is { buildingSaveData.cityBuildingStatus: BuildingStatus.NORMAL });
        var house = select.FindBuildingAt(position);
        World.Tap(new(position, 0));
        RunUntil(() => City.SelectedBuilding == house && !Pages.HasPopupOpen);
    }
}

public sealed class NewPlayerAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.New, isTaught: true)
{
    [Fact]
    public void At_most_two_popups_open_by_themselves_after_each_auction()
    {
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
            ChangePlayer(static player => (player.playerWallet.Coins, player.playerWallet.energy) = (5000, 100));
            if (auction > 0)
                EnterAuction();
            var level = Player.playerStatus.level;
            var hasNewCollection = false;
            openedPages.Clear();
            for (var quiet = 0; quiet < 600; quiet = IsBackInCity ? quiet + 1 : 0)
            {
                PlayUntil(() => { hasNewCollection |= RuntimeCollectionScriptableData.globalCollectionPageIsOpen; return IsBackInCity; }, static _ => true);
                RunSteps(1);
            }

            Assert.InRange(openedPages.Count + (hasNewCollection ? 1 : 0), 0, 2);

            // the popup about a new season must wait for another time if other popups have already opened
            Assert.False(openedPages.Exists(static page => page.Page == Vantor.CurrentSeason.AnnouncementPopup) && (hasNewCollection || openedPages.Count > 1),
                "the season popup must wait if other popups have opened");
            if (Player.playerStatus.level > level)
                Assert.Equal([LevelUpController.IN_LEVEL_UP_PAGE], openedPages.Select(static page => page.Page));
        }
    }
}

public sealed class FullAutomaticPopupTests() : AutomaticPopupTests(SamplePlayerProgress.Full)
{
    [Fact]
    public void Each_return_to_the_city_opens_only_one_season_popup()
    {
        StartGame();
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = false;
        Assert.InRange(WaitForQuietCity(), 0, 2);
        Assert.Equal(2, ReturnAfter(TimeSpan.FromDays(365)));

        // requests the page of the ended league week; of this page and two popups about seasons, only one may open on each return to the city
        Send(new TriggerQueuedUIPage(Vantor.League.LeaguePageNames.MainPage, canAccumulate: false));
        VisitLaundry();
        foreach (var popup in (string[])[Vantor.CurrentSeason.OldRewardsPopup, Vantor.CurrentSeason.AnnouncementPopup])
        {
            RunUntilPopupOpens(popup);
            RunSeconds(1);
            Send(new TriggerClosePopup(closeAllPopups: true));

            // opens and closes the album, which must not count as a return to the city
            Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
            RunSeconds(2);
            GoBack();
            RunSeconds(10);
            Assert.Equal(CityPages.Main, Pages.currentPage);
            Assert.Equal("", Pages.GetCurrentPopup());
            VisitLaundry();
        }

        RunUntil(static () => Pages.currentPage == Vantor.League.LeaguePageNames.MainPage);
    }

    [Fact]
    public void League_result_waits_when_the_store_is_opened_during_the_truck_drive()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(() => World.Scenes.Find<AnimatedTruckView>() is { IsPlayerWatching: true }, static _ => true);
        Send(new TriggerQueuedUIPage(Vantor.League.LeaguePageNames.MainPage, canAccumulate: false));
        var store = World.Scenes.Find<CityStoreButton>()!.Object.GetAllInBranch<Button>().Find(static button => button.Object.Name == "store")!;
        RunUntil(() => store.CanBeTapped);
        Press(store);
        RunUntilPopupOpens(StorePageNames.Store);
        RunSteps(200);
        GoBack();
        RunSeconds(15);
        Assert.Equal(CityPages.Main, Pages.currentPage);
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
        AdvanceClockTo("Mon 12:00");
        StartInCity();
        ChangePlayer(static player => player.playerCity.GetBuildingSaveData(BuildingType.CLEANING)!.endDateTime = GameTimeController.GetServerCurrentTime(),
            alsoInGame: false);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        Tap(City.GetBuildingViewByType(BuildingType.CLEANING)!);
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        Send(new TriggerQueuedUIPage(Vantor.League.LeaguePageNames.MainPage, canAccumulate: false));
        RunSeconds(1);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);

        // opens the popup with a building's next upgrade, and closes it again
        OpenUpgradePopup(City.GetBuildingViewByType(BuildingType.CLEANING)!);
        GoBack();
        RunSeconds(5);
        Assert.Equal(CityPages.Main, Pages.currentPage);
        VisitLaundry();
        RunUntil(static () => Pages.currentPage == Vantor.League.LeaguePageNames.MainPage);
    }

    void VisitLaundry()
    {
        HelperCity.GoDirectlyTo(BuildingType.CLEANING, true, true);
        RunSeconds(5);
        GoBack();
    }
}
