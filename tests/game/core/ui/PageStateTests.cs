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

        // adds pages with these names, and a controller that opens and closes them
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
    }

    [Fact]
    public void Back_key_presses_the_back_button_unless_it_is_covered()
    {
        var canvas = Canvas.Create("screen");
        var presses = 0;
        var back = AddBackButton(() => presses++);
        var quit = World.Scenes.FindObject("quit")!.Get<UIPage>()!;

        // the key presses the button on the screen
        StepWorld(30);
        PressBackKey();
        Assert.Equal(1, presses);
        Assert.False(quit.isPageEnabled);

        // pressed again quickly, the key asks whether to quit the game, but not while an animation blocks all touches
        var overlay = new SceneObject("overlay").Add<RecordingTransition>();
        new SceneObject("overlays").Add<UILoadingScreen>(screen => screen.dictionaryLoadingScreen[LoadingScreenType.INVISIBLE] = new(overlay));
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        PressBackKey();
        Assert.False(quit.isPageEnabled);
        HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        PressBackKey();
        Assert.Equal(1, presses);
        Assert.True(quit.isPageEnabled);

        // the key can't press a button that is covered
        StepWorld(30);
        var cover = new SceneObject("cover", canvas.Object);
        cover.Rect!.FillParent();
        cover.Add<BoxGraphic>();
        PressBackKey();
        Assert.Equal(1, presses);

        // without the cover, it presses the button again
        cover.Destroy();
        StepWorld(30);
        PressBackKey();
        Assert.Equal(2, presses);

        // a destroyed button must be forgotten
        back.Object.Destroy();
        Assert.Null(Pages.GetBackButtonUI());

        // adds a button in the middle of the screen, which the back key can press
        BackButtonUI AddBackButton(Action onPress)
        {
            var buttonObject = new SceneObject("back", canvas.Object);
            buttonObject.Rect!.PlaceAtAnchor(anchor: new(0.5f), size: new(100));
            buttonObject.Add<BoxGraphic>();
            var button = buttonObject.Add<Button>();
            button.Clicked.Add(onPress);

            // this component connects the button to the back key
            return buttonObject.Add<BackButtonUI>(backButton => backButton.button = button);
        }

        void PressBackKey()
        {
            World.Input.AddEvent(new InputEvent { Kind = InputKind.KeyDown, Key = Key.Escape });
            StepWorld();
            World.Input.AddEvent(new InputEvent { Kind = InputKind.KeyUp, Key = Key.Escape });
            StepWorld();
        }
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
        List<string> opened = [];
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => opened.Add(open.targetPopup));
        var tutorial = GameData.Get<RuntimePlayerTutorialScriptable>();
        var city = GameData.Get<RuntimeCityBuildingDoingFeedbackScriptable>();
        new SceneObject("queue").Add<QueuedPageController>(queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = ["CITY"];
            queue.controlledPagesProperties =
            [
                new("OFFER", isPopup: true, priority: 5, []),
                new("NEWS", isPopup: true, priority: 1, []),
                new("LETTER", isPopup: true, priority: 1, ["MAP"]),
            ];
        });

        // nothing may open yet, because the city isn't open
        foreach (var page in (string[])["OFFER", "NEWS", "NEWS", "LETTER"])
            Send(new TriggerQueuedUIPage(page, canAccumulate: false));
        StepWorld(10);
        Assert.Empty(opened);

        // in the city, the page with the lowest number opens first; NEWS and LETTER have the same number, and NEWS was queued earlier
        Send(new TriggerChangePage("CITY"));
        StepWorld(10);
        Assert.Equal(["NEWS"], opened);

        // the next page waits until an animation in the city has ended
        city.Data.SetDoingFeedback(true);
        Send(new TriggerClosePopup());
        StepWorld(10);
        Assert.Equal(["NEWS"], opened);
        city.Data.SetDoingFeedback(false);
        StepWorld(10);
        Assert.Equal(["NEWS", "LETTER"], opened);

        // during a tutorial, only a page that ignores it may open
        tutorial.Data.currentTutorial = TutorialStageType.Haul;
        Send(new TriggerClosePopup());
        StepWorld(10);
        Assert.Equal(2, opened.Count);
        Send(new TriggerCancelQueuedUIPage("OFFER"));
        Send(new TriggerQueuedUIPage("OFFER", canAccumulate: false, ignoreTutorial: true));
        StepWorld(10);
        Assert.Equal(["NEWS", "LETTER", "OFFER"], opened);

        // queues a page and opens it before its turn; it must not open a second time
        tutorial.Data.currentTutorial = TutorialStageType.None;
        Send(new TriggerQueuedUIPage("NEWS", canAccumulate: false));
        Send(new TriggerOpenPopup("NEWS"));
        Send(new TriggerClosePopup());
        StepWorld(10);
        Assert.Equal(["NEWS", "LETTER", "OFFER", "NEWS"], opened);
    }

    [Fact]
    public void Page_can_be_queued_immediately_after_the_queue_is_created()
    {
        List<string> opened = [];
        EventManager.Instance.AddListener<TriggerOpenPopup>(open => opened.Add(open.targetPopup));

        // registers a popup that can be queued
        ScenePages.AddPage(World, new("LETTER", static _ => throw new InvalidOperationException("this test doesn't build the popup"))
        {
            IsPopup = true,
            QueueSettings = (QueuedPageKind.Important, Priority: 1),
        });

        // the queue opens its pages only in the city
        new SceneObject("queue").Add<QueuedPageController>(static queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = ["CITY"];
        });

        // the popup is queued at once, and must open as soon as the player is in the city
        Send(new TriggerQueuedUIPage("LETTER", canAccumulate: false));
        Send(new TriggerChangePage("CITY"));
        StepWorld(10);
        Assert.Equal(["LETTER"], opened);
    }

    [Fact]
    public void After_two_queued_popups_the_next_one_waits_for_ten_minutes()
    {
        new SceneObject("queue").Add<QueuedPageController>(static queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = [CityPages.Main];
            queue.controlledPagesProperties =
            [
                new("GIFT", isPopup: true, priority: 17, []),
                new("NEWS", isPopup: true, priority: 60, [], kind: QueuedPageKind.Unsolicited),
                new("PIG", isPopup: true, priority: 61, [], kind: QueuedPageKind.Unsolicited),
                new("OFFER", isPopup: true, priority: 62, [], kind: QueuedPageKind.Unsolicited),
            ];
        });
        foreach (var page in (string[])["OFFER", "PIG", "NEWS"])
            Send(new TriggerQueuedUIPage(page, canAccumulate: false));
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(60);

        // queues a reward last, which must still open before all other pages
        Send(new TriggerQueuedUIPage("GIFT", canAccumulate: false));
        Assert.Equal("GIFT", WaitForNextPopup());

        // closes a popup above the store; no queued page may open, because the store is still open
        Send(new TriggerOpenPopup("STORE"));
        Send(new TriggerOpenPopup("THANKS"));
        Send(new TriggerClosePopup());
        Assert.Equal("STORE", WaitForNextPopup());

        // closes the store and the gift; after the news, which are the second queued popup, no other one may open
        Send(new TriggerClosePopup());
        Send(new TriggerClosePopup());
        Assert.Equal("NEWS", WaitForNextPopup());
        Send(new TriggerClosePopup());
        Assert.Equal("", WaitForNextPopup());

        // waits for ten minutes, after which another page may open by itself, but not just after a tap
        StepWorld(600 * GameTime.StepsPerSecond);
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, default));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, default));
        StepWorld(2);
        Send(new TriggerChangePage(CityPages.BuildingRadialMenu));
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Equal("", WaitForNextPopup());

        // the player leaves the city and returns, which ends the wait after the tap
        Send(new TriggerChangePage("MAP"));
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Equal("PIG", WaitForNextPopup());

        string WaitForNextPopup()
        {
            StepWorld(200);
            return Pages.GetCurrentPopup();
        }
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
    public void Tabs_and_canvases_react_to_the_open_page_or_popup()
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

        // a selected tab shows another picture and can't be pressed
        foreach (var (page, isSelected) in new[] { ("MAP", true), ("SHOP", true), ("HOME", false) })
        {
            Send(new TriggerChangePage(page));
            Assert.Equal(isSelected ? selected : normal, image.Picture);
            Assert.Equal(!isSelected, button.IsInteractable);
        }

        // the canvas is disabled during each popup, the element is hidden only by popup A
        var canvas = Canvas.Create("canvas");
        new SceneObject("watch").Add<DisableCanvasOnPopups>(disabler => disabler.canvas = canvas);
        var element = new SceneObject("element");
        var hider = element.Add<UIPageHideOnPopup>(component =>
        {
            component.transitionHide = element.Add<RecordingTransition>();
            component.hideOn = ["A"];
        });
        Send(new TriggerOpenPopup("B"));
        Assert.False(canvas.Enabled);
        Assert.True(hider.IsVisible);

        // popup A opens above popup B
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

        List<GameEvent> sent = [];
        var events = EventManager.Instance;
        events.AddListener<TriggerChangePage>(sent.Add);
        events.AddListener<TriggerChangeSubPage>(sent.Add);
        events.AddListener<TriggerOpenPopup>(sent.Add);
        events.AddListener<TriggerClosePopup>(sent.Add);
        events.AddListener<TriggerQueuedUIPage>(sent.Add);
        events.AddListener<TriggerBuyMoreStore>(sent.Add);
        events.AddListener<TriggerChangeCamera>(sent.Add);

        // opens a page, and a page inside it
        var sender = new SceneObject("home");
        sender.Add<UIDoTriggerPageComponent>(static trigger => trigger.targetPage = "MAP").TriggerGlobalPageEvent();
        sender.Add<UIDoTriggerSubPageComponent>(static trigger => trigger.targetPage = "TAB").DispatchEvent();

        // opens a popup instead of the current one, and closes all popups
        sender.Add<UIDoTriggerPopupComponent>(static trigger =>
        {
            trigger.targetPopup = "OFFER";
            trigger.alsoCloseCurrentOpenPopup = true;
        }).DispatchEvent();
        sender.Add<UIDoTriggerPopupComponent>(static trigger =>
        {
            trigger.openPopup = false;
            trigger.closeAllPopups = true;
        }).DispatchEvent();

        // queues a page that may also open during a tutorial
        sender.Add<DoTriggerQueuedUIPage>(static trigger =>
        {
            trigger.targetPage = "NEWS";
            trigger.ignoreTutorial = true;
        }).DispatchEvent();

        // returns from the map to the shop
        sender.Add<DoTriggerChangePage>(static trigger => trigger.changePageType = DoTriggerChangePage.ChangePageType.PREVIOUS).DipatchEvent();

        // opens the coins in the store; the event also names the page that is open now, which is the shop
        sender.Add<DoTriggerGoToStore>(static trigger =>
        {
            trigger.goToPreviousPage = true;
            trigger.storeSession = "SC";
        }).DipatchEvent();

        Assert.Equal(
        [
            new TriggerChangePage("MAP"),
            new TriggerChangeSubPage("TAB"),
            new TriggerOpenPopup("OFFER", closeCurrentOpenPopup: true),
            new TriggerClosePopup(closeAllPopups: true),
            new TriggerQueuedUIPage("NEWS", canAccumulate: false, ignoreTutorial: true),
            new TriggerChangePage("SHOP"),
            new TriggerBuyMoreStore(sourcePage: "SHOP", sourcePopupPage: "", storeSession: "SC"),
        ], sent);

        // moves the camera to the map, and opens the map's page when the camera has arrived
        sent.Clear();
        var arrived = false;
        var camera = sender.Add<DoTriggerCameraWithPage>(static trigger =>
        {
            trigger.page = "MAP";
            trigger.cameraType = MyCameraType.MAP;
        });
        camera.SetCallBack(() => arrived = true);
        camera.DipatchEvent();

        // while the camera moves, an empty page is open
        Assert.Equal(2, sent.Count);
        Assert.Equal("IN_TRANSITION", Pages.currentPage);
        Assert.False(arrived);
        var onTransitionEnd = Assert.IsType<TriggerChangeCamera>(sent[1]).callbackTransition!;

        // the camera shows another view by now, so the end of its movement must not open the map's page
        onTransitionEnd();
        Assert.Equal("IN_TRANSITION", Pages.currentPage);
        Assert.True(arrived);

        // the camera shows the map, so its page must open
        GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = MyCameraType.MAP;
        onTransitionEnd();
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
