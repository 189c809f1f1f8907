using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>
/// Tests everything that reacts to a change of pages: the list of open pages, the back key, queued pages, loading overlays and hidden elements.
/// </summary>
public sealed class PageStateTests : WorldTest
{
    static PagesData Pages => GameData.Pages;

    public PageStateTests()
    {
        new SceneObject("pages").Add<PagesController>(controller =>
        {
            controller.quitGamePopup = new SceneObject("quit").Add<UIPage>();
            controller.defaultPage = "HOME";
        });

        // a popup can only open if a controller has a page with its name; here, a single page has the names of all popups
        var sharedPopup = new SceneObject("window").Add<UIPage>(static page => page.showOn =
            ["A", "B", "C", "GIFT", "NEWS", "LETTER", "PIG", "OFFER", "STORE", "THANKS"]);
        new SceneObject("popups").Add<UIPopupsController>(controller => controller.controlledPages = [sharedPopup]);
    }

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    /// <summary>Requests pages that open by themselves as soon as the queue allows it. A page that is already waiting isn't queued again.</summary>
    static void QueuePages(params string[] pages)
    {
        foreach (var page in pages)
            Send(new TriggerQueuedUIPage(page, canAccumulate: false));
    }

    /// <summary>Adds the queue for these pages. They can open only while the player is on the city's page.</summary>
    static void AddPageQueue(string cityPage, params List<QueuedPageData> queuedPages) =>
        new SceneObject("queue").Add<QueuedPageController>(queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = [cityPage];
            queue.controlledPagesProperties = queuedPages;
        });

    /// <summary>Returns a list to which the names of all popups are added that open from now on.</summary>
    static List<string> RecordOpenedPopups()
    {
        List<string> openedPopups = [];
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => openedPopups.Add(open.targetPopup));
        return openedPopups;
    }

    [Fact]
    public void Current_page_and_popup_follow_the_commands_that_change_them()
    {
        List<string> changes = [];
        Pages.OnChangePageEvent += page => changes.Add($"page {page}");
        Pages.OnChangeSubPageEvent += subPage => changes.Add($"sub-page {subPage}");
        Pages.OnChangePopupEvent += () => changes.Add($"popup {Pages.GetCurrentPopup()}");

        // no popup is open yet, so the first command must change nothing
        AssertChanges(new TriggerClosePopup(), []);
        AssertChanges(new TriggerChangeSubPage("TAB"), ["sub-page TAB"]);
        AssertChanges(new TriggerOpenPopup("A"), ["popup A"]);
        AssertChanges(new TriggerOpenPopup("B"), ["popup B"]);

        // C replaces B, so A must appear again when C closes
        AssertChanges(new TriggerOpenPopup("C", closeCurrentOpenPopup: true), ["popup C"]);
        AssertChanges(new TriggerClosePopup(), ["popup A"]);

        // the page HOME is open already, so only its sub-page must close
        AssertChanges(new TriggerChangePage("HOME"), ["sub-page "]);

        // another page must not close the popup
        AssertChanges(new TriggerChangePage("MAP"), ["page MAP"]);
        Assert.Equal("HOME", Pages.previousPage);
        Assert.True(Pages.HasPopupOpen);

        void AssertChanges(GameEvent command, string[] expectedChanges)
        {
            changes.Clear();
            Send(command);
            Assert.Equal(expectedChanges, changes);
        }
    }

    [Fact]
    public void Popup_that_no_controller_can_show_stays_closed_and_logs_an_error()
    {
        const string unknownPopup = "FAR AWAY";
        List<string> loggedMessages = [];
        Log.MessageWritten += RecordMessage;

        // popup A must stay open, although the unknown popup should replace it
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup(unknownPopup, closeCurrentOpenPopup: true));
        Log.MessageWritten -= RecordMessage;
        Assert.Equal("A", Pages.GetCurrentPopup());
        Assert.Contains(unknownPopup, Assert.Single(loggedMessages));

        void RecordMessage(LogLevel level, string text, Exception? failure) => loggedMessages.Add(text);
    }

    [Fact]
    public void Going_back_from_a_page_updates_the_current_page_and_popup()
    {
        AddPages<UIPagesController>("MAP", "SHOP");
        var popupA = AddPages<UIPopupsController>("A")[0];
        var popupB = AddPages<UIPopupsController>("B")[0];

        // the two popups belong to different controllers, and the first one appears again when the second one closes
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Assert.False(popupA.isPageEnabled);
        popupB.GoToPreviousPage();
        Assert.Equal("A", Pages.GetCurrentPopup());
        Assert.True(popupA.isPageEnabled);
        Assert.False(popupB.isPageEnabled);

        // from the shop, the player goes back to the map
        Send(new TriggerChangePage("MAP"));
        Send(new TriggerChangePage("SHOP"));
        var shop = World.Scenes.FindObject("SHOP")!.Get<UIPage>()!;
        shop.GoToPreviousPage();
        Assert.Equal("MAP", Pages.currentPage);

        // the shop is now the previous page of the map
        Send(new TriggerGoToPreviousPage());
        Assert.Equal("SHOP", Pages.currentPage);
    }

    /// <summary>Adds pages with these names, and a controller that opens and closes them.</summary>
    List<UIBasePage> AddPages<T>(params string[] names) where T : UIBaseController, new()
    {
        List<UIBasePage> pages = [];
        foreach (var name in names)
            pages.Add(new SceneObject(name).Add<UIPage>(page => page.showOn = [name]));

        new SceneObject("controller").Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = pages;
        });

        // in its first step, the controller connects itself to its pages
        StepWorld();
        return pages;
    }

    [Fact]
    public void Back_key_presses_the_back_button_unless_it_is_covered()
    {
        var screen = Canvas.Create("screen").Object;
        var pressCount = 0;
        var backButton = AddBackButton(screen, () => pressCount++);
        var quitPopup = World.Scenes.FindObject("quit")!.Get<UIPage>()!;

        // the key must press the button on the screen
        StepWorld(30);
        PressBackKey();
        Assert.Equal(1, pressCount);
        Assert.False(quitPopup.isPageEnabled);

        // pressed again quickly, the key must ask whether to quit the game, but not while a loading overlay blocks all touches
        AddInvisibleLoadingOverlay();
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        PressBackKey();
        Assert.False(quitPopup.isPageEnabled);
        HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        PressBackKey();
        Assert.Equal(1, pressCount);
        Assert.True(quitPopup.isPageEnabled);

        // the key must not press a button that is covered
        StepWorld(30);
        var cover = new SceneObject("cover", screen);
        cover.Rect!.FillParent();
        cover.Add<BoxGraphic>();
        PressBackKey();
        Assert.Equal(1, pressCount);

        // without the cover, it must press the button again
        cover.Destroy();
        StepWorld(30);
        PressBackKey();
        Assert.Equal(2, pressCount);

        // a destroyed button must be forgotten
        backButton.Object.Destroy();
        Assert.Null(Pages.GetBackButtonUI());
    }

    /// <summary>Adds a button in the middle of the screen, which the back key can press.</summary>
    static BackButtonUI AddBackButton(SceneObject screen, Action onPress)
    {
        var buttonObject = new SceneObject("back", screen);
        buttonObject.Rect!.PlaceAtAnchor(anchor: new(0.5f), size: new(100));
        buttonObject.Add<BoxGraphic>();
        var button = buttonObject.Add<Button>();
        button.Clicked.Add(onPress);

        // this component connects the button to the back key
        return buttonObject.Add<BackButtonUI>(backButton => backButton.button = button);
    }

    static void AddInvisibleLoadingOverlay()
    {
        var overlay = new SceneObject("overlay").Add<RecordingTransition>();
        new SceneObject("overlays").Add<UILoadingScreen>(screen => screen.dictionaryLoadingScreen[LoadingScreenType.INVISIBLE] = new(overlay));
    }

    void PressBackKey()
    {
        World.Input.AddEvent(new InputEvent { Kind = InputKind.KeyDown, Key = Key.Escape });
        StepWorld();
        World.Input.AddEvent(new InputEvent { Kind = InputKind.KeyUp, Key = Key.Escape });
        StepWorld();
    }

    [Fact]
    public void Taps_are_delayed_after_each_new_page_or_popup()
    {
        const int stepsOfDelay = GameTime.StepsPerSecond;
        var delay = GameData.Get<RuntimePagesDelayStateScriptable>();
        new SceneObject("delay").Add<PageDelayController>();

        // this command starts the delay, which must end after a second
        Send(new TriggerClosePopup());
        StepWorld(stepsOfDelay + 2);
        Assert.False(AreTapsDelayed());

        // a new page must start the delay
        Send(new TriggerChangePage("MAP"));
        StepWorld(stepsOfDelay / 2);
        Assert.True(AreTapsDelayed());

        // half of the delay is left; a popup must start it again, so it lasts longer than this half
        Send(new TriggerOpenPopup("A"));
        StepWorld(stepsOfDelay - 10);
        Assert.True(AreTapsDelayed());

        // when the delay has ended, a request for the page that is already open must start no new one
        StepWorld(stepsOfDelay + 2);
        Send(new TriggerChangePage("MAP"));
        StepWorld();
        Assert.False(AreTapsDelayed());

        bool AreTapsDelayed() => delay.Data.pagesDelayState;
    }

    [Fact]
    public void Queued_pages_open_by_priority_when_nothing_blocks_them()
    {
        var openedPopups = RecordOpenedPopups();
        var tutorial = GameData.Get<RuntimePlayerTutorialScriptable>();
        AddPageQueue("CITY",
            new("OFFER", isPopup: true, priority: 5, []),
            new("NEWS", isPopup: true, priority: 1, []),
            new("LETTER", isPopup: true, priority: 1, ["MAP"]));

        // nothing may open yet, because the player isn't in the city
        QueuePages("OFFER", "NEWS", "NEWS", "LETTER");
        AssertOpenedUntilNow();

        // in the city, the page with the lowest number opens first; NEWS and LETTER have the same number, and NEWS was queued earlier
        Send(new TriggerChangePage("CITY"));
        AssertOpenedUntilNow("NEWS");

        // the next page must wait until an animation in the city has ended
        GameData.CityAnimation.SetDoingFeedback(true);
        Send(new TriggerClosePopup());
        AssertOpenedUntilNow("NEWS");
        GameData.CityAnimation.SetDoingFeedback(false);
        AssertOpenedUntilNow("NEWS", "LETTER");

        // during a tutorial, only a page that ignores it may open
        tutorial.Data.currentTutorial = TutorialStageType.Haul;
        Send(new TriggerClosePopup());
        AssertOpenedUntilNow("NEWS", "LETTER");
        Send(new TriggerCancelQueuedUIPage("OFFER"));
        Send(new TriggerQueuedUIPage("OFFER", canAccumulate: false, ignoreTutorial: true));
        AssertOpenedUntilNow("NEWS", "LETTER", "OFFER");

        // queues a page and opens it before its turn; it must not open a second time
        tutorial.Data.currentTutorial = TutorialStageType.None;
        QueuePages("NEWS");
        Send(new TriggerOpenPopup("NEWS"));
        Send(new TriggerClosePopup());
        AssertOpenedUntilNow("NEWS", "LETTER", "OFFER", "NEWS");

        void AssertOpenedUntilNow(params string[] expectedPopups)
        {
            StepWorld(10);
            Assert.Equal(expectedPopups, openedPopups);
        }
    }

    [Fact]
    public void Page_can_be_queued_immediately_after_the_queue_is_created()
    {
        var openedPopups = RecordOpenedPopups();

        // registers a popup that can be queued
        ScenePages.AddPage(World, new("LETTER", static _ => throw new InvalidOperationException("this test doesn't build the popup"))
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Important, Priority: 1),
        });

        // the popup is queued immediately, and must open as soon as the player is in the city
        AddPageQueue("CITY");
        QueuePages("LETTER");
        Send(new TriggerChangePage("CITY"));
        StepWorld(10);
        Assert.Equal(["LETTER"], openedPopups);
    }

    [Fact]
    public void After_two_queued_popups_the_next_one_waits_for_ten_minutes()
    {
        AddPageQueue(CityPages.Main,
            new("GIFT", isPopup: true, priority: 17, []),
            new("NEWS", isPopup: true, priority: 60, [], kind: QueuedPageKind.Unsolicited),
            new("PIG", isPopup: true, priority: 61, [], kind: QueuedPageKind.Unsolicited),
            new("OFFER", isPopup: true, priority: 62, [], kind: QueuedPageKind.Unsolicited));
        QueuePages("OFFER", "PIG", "NEWS");
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(60);

        // the gift is a reward, so it must open before all other pages, although it is queued last
        QueuePages("GIFT");
        AssertPopupAfterWait("GIFT");

        // when a popup above the store closes, no queued page may open, because the store is still open
        Send(new TriggerOpenPopup("STORE"));
        Send(new TriggerOpenPopup("THANKS"));
        Send(new TriggerClosePopup());
        AssertPopupAfterWait("STORE");

        // when the store and the gift are closed, the news must open; they are the second queued popup, so no other one may follow
        Send(new TriggerClosePopup());
        Send(new TriggerClosePopup());
        AssertPopupAfterWait("NEWS");
        Send(new TriggerClosePopup());
        AssertPopupAfterWait("");

        // after ten minutes, another page may open by itself, but not while the player is tapping buildings
        StepWorld(600 * GameTime.StepsPerSecond);
        TapBuildingAndCloseItsMenu();
        AssertPopupAfterWait("");

        // the player leaves the city and returns, so the next page must open
        Send(new TriggerChangePage("MAP"));
        Send(new TriggerChangePage(CityPages.Main));
        AssertPopupAfterWait("PIG");

        void AssertPopupAfterWait(string expectedPopup)
        {
            StepWorld(200);
            Assert.Equal(expectedPopup, Pages.GetCurrentPopup());
        }
    }

    /// <summary>Sends the touches and the changes of pages that follow when the player taps a building and closes its menu.</summary>
    void TapBuildingAndCloseItsMenu()
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, default));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, default));
        StepWorld(2);
        Send(new TriggerChangePage(CityPages.BuildingRadialMenu));
        Send(new TriggerChangePage(CityPages.Main));
    }

    [Fact]
    public void Loading_overlay_stays_until_all_its_requests_have_ended()
    {
        // the number of visible overlays is reported each time it changes
        List<int> visibleOverlayCounts = [];
        EventManager.Instance.AddListener<OnLoadingUI>(report => visibleOverlayCounts.Add(report.showingLoadingScreens.Count));
        var overlay = new SceneObject("overlay").Add<RecordingTransition>(transition => transition.hasEntered = false);
        var screens = new SceneObject("overlays").Add<UILoadingScreen>(
            screen => screen.dictionaryLoadingScreen[LoadingScreenType.MINIMAL] = new(overlay));

        // a request without an overlay must be ignored
        Send(new TriggerLoadingUI(doShow: true, LoadingScreenType.NONE));
        Assert.Empty(overlay.RecordedCalls);

        // two features request the overlay, and one of them no longer needs it; the overlay must stay
        RequestOverlay();
        RequestOverlay();
        EndRequest();
        Assert.Equal(["fade in"], overlay.RecordedCalls);

        // the overlay must disappear when the other request ends; one end too many must have no effect
        EndRequest();
        EndRequest();
        Assert.Equal(["fade in", "fade out"], overlay.RecordedCalls);
        Assert.Equal([1, 0], visibleOverlayCounts);

        // this command forgets all requests without hiding the overlay, which must then disappear within about a second
        RequestOverlay();
        Send(new TriggerLoadingUIChangeCount(LoadingScreenType.MINIMAL));
        Assert.True(overlay.hasEntered);
        StepWorld(70);
        Assert.Equal(["fade in", "fade out", "fade in", "off"], overlay.RecordedCalls);
        Assert.Equal([1, 0, 1, 0], visibleOverlayCounts);
        Assert.False(screens.IsShow(LoadingScreenType.MINIMAL));

        static void RequestOverlay() => Send(new TriggerLoadingUI(doShow: true, LoadingScreenType.MINIMAL));

        static void EndRequest() => Send(new TriggerLoadingUI(doShow: false, LoadingScreenType.MINIMAL));
    }

    [Fact]
    public void Element_is_hidden_on_its_configured_pages_and_popups()
    {
        var element = new SceneObject("element");
        var transition = element.Add<RecordingTransition>(shown => shown.hasEntered = false);
        var hider = element.Add<UIPageHiderState>(component =>
        {
            component.checkOnPopups = true;
            component.transitionHide = transition;
            component.hideOn = ["HOME", "SHOP", "ITEM"];
        });

        // until the page changes for the first time, the element must be visible, although HOME is open
        Assert.Equal(["on"], transition.RecordedCalls);

        // the element must be hidden on the page SHOP, but not on the page MAP
        AssertReaction(new TriggerChangePage("SHOP"), "fade out");
        AssertReaction(new TriggerChangePage("MAP"), "fade in");

        // the element must be hidden while the popup ITEM is open
        AssertReaction(new TriggerOpenPopup("ITEM"), "fade out");
        AssertReaction(new TriggerClosePopup(), "fade in");

        // the page changes while the element is inactive; the element must be hidden only when it becomes active again
        transition.RecordedCalls.Clear();
        element.SetActive(false);
        Send(new TriggerChangePage("SHOP"));
        Assert.False(hider.IsVisible);
        Assert.Empty(transition.RecordedCalls);
        element.SetActive(true);
        Assert.Equal("fade out", transition.RecordedCalls[^1]);

        void AssertReaction(GameEvent command, string expectedCall)
        {
            transition.RecordedCalls.Clear();
            Send(command);
            Assert.Equal([expectedCall], transition.RecordedCalls);
        }
    }

    [Fact]
    public void Buttons_are_disabled_during_page_changes_and_city_animations()
    {
        // after a change of the page, the first button waits for a second, and the second one also for the city's animation
        new SceneObject("delay").Add<PageDelayController>();
        var cityAnimation = GameData.CityAnimation;
        var buttonWaitingForPage = AddButton<DelayPageButton>();
        var buttonWaitingForPageAndCity = AddButton<CheckCitybuildingFeedbackAndDelayPage>();

        // an animation alone must disable neither of them
        cityAnimation.SetDoingFeedback(true);
        StepWorld();
        Assert.True(buttonWaitingForPage.Interactable);
        Assert.True(buttonWaitingForPageAndCity.Interactable);

        // a new page must disable both
        Send(new TriggerChangePage("MAP"));
        StepWorld(2);
        Assert.False(buttonWaitingForPage.Interactable);
        Assert.False(buttonWaitingForPageAndCity.Interactable);

        // a second later, only the first one may be enabled again
        StepWorld(65);
        Assert.True(buttonWaitingForPage.Interactable);
        Assert.False(buttonWaitingForPageAndCity.Interactable);

        // when the animation has ended, the second one must be enabled, too
        cityAnimation.SetDoingFeedback(false);
        StepWorld();
        Assert.True(buttonWaitingForPageAndCity.Interactable);

        static T AddButton<T>() where T : DelayPageButton, new() =>
            new SceneObject("button", rect: true).Add<T>(static component => component.pageButton = component.Object.Add<Button>());
    }

    [Fact]
    public void Tab_is_selected_and_disabled_while_one_of_its_pages_is_open()
    {
        // this tab belongs to the pages MAP and SHOP
        var normal = new Picture(1, 1);
        var selected = new Picture(2, 2);
        var disabled = new Picture(3, 3);
        var tab = new SceneObject("tab", rect: true);
        var image = tab.Add<Image>();
        var button = tab.Add<Button>();
        tab.Add<UIPageButtonState>(state =>
        {
            state.normalSprite = normal;
            state.selectedSprite = selected;
            state.disabledSprite = disabled;
            state.activatedOn = ["MAP", "SHOP"];
            state.disableWhenSelected = true;
        });

        OpenPageAndCheckTab("MAP", isSelected: true);
        OpenPageAndCheckTab("SHOP", isSelected: true);
        OpenPageAndCheckTab("HOME", isSelected: false);

        void OpenPageAndCheckTab(string page, bool isSelected)
        {
            Send(new TriggerChangePage(page));
            Assert.Equal(isSelected ? selected : normal, image.Picture);
            Assert.Equal(!isSelected, button.IsInteractable);
        }
    }

    [Fact]
    public void Every_popup_disables_the_canvas_but_only_its_own_hides_the_element()
    {
        var canvas = Canvas.Create("canvas");
        new SceneObject("watch").Add<DisableCanvasOnPopups>(disabler => disabler.canvas = canvas);
        var element = new SceneObject("element");
        var hider = element.Add<UIPageHideOnPopup>(component =>
        {
            component.transitionHide = element.Add<RecordingTransition>();
            component.hideOn = ["A"];
        });

        // popup B must disable only the canvas
        Send(new TriggerOpenPopup("B"));
        Assert.False(canvas.Enabled);
        Assert.True(hider.IsVisible);

        // popup A opens above popup B, and must also hide the element
        Send(new TriggerOpenPopup("A"));
        Assert.False(hider.IsVisible);

        // popup A closes, and popup B is still open
        Send(new TriggerClosePopup());
        Assert.False(canvas.Enabled);
        Assert.True(hider.IsVisible);

        // no popup is open any more
        Send(new TriggerClosePopup());
        Assert.True(canvas.Enabled);
    }

    [Fact]
    public void The_top_bar_is_off_while_rewards_or_collections_are_presented()
    {
        // this component switches the top bar off while one of the two views below is shown
        var topBar = Canvas.Create("top bar");
        new SceneObject("fixer").Add<TopHudFixer>(fixer => fixer.targetCanvas = topBar);

        var rewards = new SceneObject("rewards").Add<GroupTransition>();
        var collections = new SceneObject("collections").Add<GroupTransition>();
        rewards.Object.Add<RewardsView>(view => view.rewardViewTransition = rewards);
        collections.Object.Add<GlobalCollectionUnlockedView>(view => view.groupTransition = collections);

        AssertTopBar(isOn: false, showsRewards: false, showsCollections: true);
        AssertTopBar(isOn: false, showsRewards: true, showsCollections: false);
        AssertTopBar(isOn: true, showsRewards: false, showsCollections: false);

        void AssertTopBar(bool isOn, bool showsRewards, bool showsCollections)
        {
            rewards.hasEntered = showsRewards;
            collections.hasEntered = showsCollections;
            StepWorld(30);
            Assert.Equal(isOn, topBar.Enabled);
        }
    }

    [Fact]
    public void Page_trigger_components_send_their_configured_events()
    {
        // the shop is the page to which the player can return later
        Send(new TriggerChangePage("SHOP"));
        var sentEvents = RecordPageEvents();
        var sender = new SceneObject("home");

        // opens a page, and a page inside it
        sender.Add<UIDoTriggerPageComponent>(static trigger => trigger.targetPage = "MAP").TriggerGlobalPageEvent();
        AssertSent(new TriggerChangePage("MAP"));
        sender.Add<UIDoTriggerSubPageComponent>(static trigger => trigger.targetPage = "TAB").DispatchEvent();
        AssertSent(new TriggerChangeSubPage("TAB"));

        // opens a popup instead of the current one
        sender.Add<UIDoTriggerPopupComponent>(static trigger =>
        {
            trigger.targetPopup = "OFFER";
            trigger.alsoCloseCurrentOpenPopup = true;
        }).DispatchEvent();
        AssertSent(new TriggerOpenPopup("OFFER", closeCurrentOpenPopup: true));

        // closes all popups
        sender.Add<UIDoTriggerPopupComponent>(static trigger =>
        {
            trigger.openPopup = false;
            trigger.closeAllPopups = true;
        }).DispatchEvent();
        AssertSent(new TriggerClosePopup(closeAllPopups: true));

        // queues a page that may also open during a tutorial
        sender.Add<DoTriggerQueuedUIPage>(static trigger =>
        {
            trigger.targetPage = "NEWS";
            trigger.ignoreTutorial = true;
        }).DispatchEvent();
        AssertSent(new TriggerQueuedUIPage("NEWS", canAccumulate: false, ignoreTutorial: true));

        // returns from the map to the shop
        sender.Add<DoTriggerChangePage>(static trigger => trigger.changePageType = DoTriggerChangePage.ChangePageType.PREVIOUS).DipatchEvent();
        AssertSent(new TriggerChangePage("SHOP"));

        // opens the coins in the store; the event must also name the page that is open now
        sender.Add<DoTriggerGoToStore>(static trigger =>
        {
            trigger.goToPreviousPage = true;
            trigger.storeSession = "SC";
        }).DipatchEvent();
        AssertSent(new TriggerBuyMoreStore(sourcePage: "SHOP", sourcePopupPage: "", storeSession: "SC"));

        void AssertSent(GameEvent expectedEvent)
        {
            Assert.Equal(expectedEvent, Assert.Single(sentEvents));
            sentEvents.Clear();
        }
    }

    /// <summary>Returns a list to which all events are added from now on that change pages, popups or the camera.</summary>
    static List<GameEvent> RecordPageEvents()
    {
        List<GameEvent> sentEvents = [];
        var events = EventManager.Instance;
        events.AddListener<TriggerChangePage>(sentEvents.Add);
        events.AddListener<TriggerChangeSubPage>(sentEvents.Add);
        events.AddListener<TriggerOpenPopup>(sentEvents.Add);
        events.AddListener<TriggerClosePopup>(sentEvents.Add);
        events.AddListener<TriggerQueuedUIPage>(sentEvents.Add);
        events.AddListener<TriggerBuyMoreStore>(sentEvents.Add);
        events.AddListener<TriggerChangeCamera>(sentEvents.Add);
        return sentEvents;
    }

    [Fact]
    public void Map_page_opens_after_the_camera_movement_only_if_the_map_is_shown()
    {
        var sentEvents = RecordPageEvents();
        var hasMovementEnded = false;
        var trigger = new SceneObject("home").Add<DoTriggerCameraWithPage>(static trigger =>
        {
            trigger.page = "MAP";
            trigger.cameraType = MyCameraType.MAP;
        });
        trigger.SetCallBack(() => hasMovementEnded = true);

        // while the camera moves to the map, no page must be open
        trigger.DipatchEvent();
        Assert.Equal(2, sentEvents.Count);
        Assert.Equal("", Pages.currentPage);
        Assert.False(hasMovementEnded);

        // this test has no moving camera, so it reports the end of the movement itself
        var cameraCommand = Assert.IsType<TriggerChangeCamera>(sentEvents[1]);
        var reportEndOfMovement = cameraCommand.callbackTransition!;

        // the map's page must not open if the camera shows another view at the end
        reportEndOfMovement();
        Assert.Equal("", Pages.currentPage);
        Assert.True(hasMovementEnded);

        // it must open if the camera shows the map
        GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = MyCameraType.MAP;
        reportEndOfMovement();
        Assert.Equal("MAP", Pages.currentPage);
    }

    [Fact]
    public void Power_up_is_hidden_until_its_unlock_level()
    {
        const int unlockLevel = 3;
        var kick = GameData.Get<SettingsPowerUpScriptable>().Data.kick;
        kick.unlockLevel = unlockLevel;
        kick.costData.currencySubType = CurrencyType.POWER_UP_KICK;

        // this component shows the power-up only if the player's level is high enough
        var powerUp = new SceneObject("kicks");
        var visibility = powerUp.Add<UIPagePowerUpHiderState>(component =>
        {
            component.currencyType = CurrencyType.POWER_UP_KICK;
            component.transitionHide = powerUp.Add<RecordingTransition>();
            component.initialState = false;
        });
        Assert.False(visibility.IsVisible);

        // when the player has reached the level, the power-up must appear at the next change of the page
        GameData.PlayerStatus.level = unlockLevel;
        Send(new TriggerChangePage("MAP"));
        Assert.True(visibility.IsVisible);
    }

    /// <summary>Records "fade in" and "fade out" for changes with an animation, "on" and "off" for those without.</summary>
    sealed class RecordingTransition : BaseTransition
    {
        public List<string> RecordedCalls = [];

        public override void DoTween(bool doEnable)
        {
            if (doEnable != hasEntered)
                RecordedCalls.Add(doEnable ? "fade in" : "fade out");
            base.DoTween(doEnable);
        }

        public override void SetState(bool doEnable)
        {
            RecordedCalls.Add(doEnable ? "on" : "off");
            base.SetState(doEnable);
        }
    }
}
