using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>
/// Tests everything that reacts to a change of pages: the list of open pages, the back key, queued pages, loading overlays and hidden elements.
/// </summary>
public sealed class PageStateTests : WorldTest
{
    readonly RuntimePagesScriptable pages;

    public PageStateTests()
    {
        pages = GameData.Get<RuntimePagesScriptable>();
        new SceneObject("pages").Add<PagesController>(controller =>
        {
            controller.quitGamePopup = new SceneObject("quit").Add<UIPage>();
            controller.defaultPage = "HOME";
        });
        var window = new SceneObject("window").Add<UIPage>(static page => page.showOn =
            ["A", "B", "C", "GIFT", "NEWS", "LETTER", "PIG", "OFFER", "STORE", "THANKS"]);
        new SceneObject("popups").Add<UIPopupsController>(popups => popups.controlledPages = [window]);
    }

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    [Fact]
    public void Current_page_and_popup_follow_the_commands_that_change_them()
    {
        List<string> changes = [];
        pages.Data.OnChangePageEvent += page => changes.Add(page);
        pages.Data.OnChangeSubPageEvent += page => changes.Add("sub " + page);
        pages.Data.OnChangePopupEvent += () => changes.Add("popup " + pages.Data.GetCurrentPopup());
        Send(new TriggerClosePopup());
        Send(new TriggerChangeSubPage("TAB"));
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Send(new TriggerOpenPopup("C", closeCurrentOpenPopup: true));
        Send(new TriggerClosePopup());
        Send(new TriggerChangePage("HOME"));
        Send(new TriggerChangePage("MAP"));
        Assert.Equal(["sub TAB", "popup A", "popup B", "popup C", "popup A", "sub ", "MAP"], changes);
        Assert.Equal("HOME", pages.Data.previousPage);
        Assert.True(pages.Data.HasPopupOpen);
    }

    [Fact]
    public void Popup_that_no_controller_can_show_stays_closed_and_logs_an_error()
    {
        List<string> errors = [];
        Log.MessageWritten += Note;
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("FAR AWAY", closeCurrentOpenPopup: true));
        Log.MessageWritten -= Note;
        Assert.Equal("A", pages.Data.GetCurrentPopup());
        Assert.Contains("FAR AWAY", Assert.Single(errors));

        void Note(LogLevel level, string text, Exception? failure) => errors.Add(text);
    }

    [Fact]
    public void Going_back_from_a_page_updates_the_current_page_and_popup()
    {
        Control<UIPagesController>("MAP", "SHOP");
        Control<UIPopupsController>("A");
        var popup = Control<UIPopupsController>("B")[0];
        var below = World.Scenes.FindObject("A")!.Get<UIPage>()!;
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Assert.False(below.isPageEnabled);
        popup.GoToPreviousPage();
        Assert.Equal("A", pages.Data.GetCurrentPopup());
        Assert.True(below.isPageEnabled);
        Assert.False(popup.isPageEnabled);

        Send(new TriggerChangePage("MAP"));
        Send(new TriggerChangePage("SHOP"));
        World.Scenes.FindObject("SHOP")!.Get<UIPage>()!.GoToPreviousPage();
        Assert.Equal("MAP", pages.Data.currentPage);
        Send(new TriggerGoToPreviousPage());
        Assert.Equal("SHOP", pages.Data.currentPage);

        List<UIBasePage> Control<T>(params string[] pageNames) where T : UIBaseController, new()
        {
            List<UIBasePage> controlled = [.. pageNames.Select(static name => new SceneObject(name).Add<UIPage>(page => page.showOn = [name]))];
            new SceneObject("controller").Add<T>(controller => (controller.listenToGlobalEvents, controller.controlledPages) = (true, controlled));
            StepWorld();
            return controlled;
        }
    }

    [Fact]
    public void Back_key_presses_the_back_button_unless_it_is_covered()
    {
        var canvas = Canvas.Create("screen");
        var presses = 0;
        var back = Button("back", () => presses++);
        var quit = World.Scenes.FindObject("quit")!.Get<UIPage>()!;

        StepWorld(30);
        PressBack();
        Assert.Equal(1, presses);
        Assert.False(quit.isPageEnabled);
        var overlay = new SceneObject("overlay").Add<RecordingTransition>();
        new SceneObject("overlays").Add<UILoadingScreen>(screen => screen.dictionaryLoadingScreen[LoadingScreenType.INVISIBLE] = new(overlay));
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        PressBack();
        Assert.False(quit.isPageEnabled);
        HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        PressBack();
        Assert.Equal(1, presses);
        Assert.True(quit.isPageEnabled);

        StepWorld(30);
        var cover = new SceneObject("cover", canvas.Object);
        cover.Rect!.FillParent();
        cover.Add<BoxGraphic>();
        PressBack();
        Assert.Equal(1, presses);
        cover.Destroy();
        StepWorld(30);
        PressBack();
        Assert.Equal(2, presses);
        back.Object.Destroy();
        Assert.Null(pages.Data.GetBackButtonUI());

        BackButtonUI Button(string name, Action onClick)
        {
            var element = new SceneObject(name, canvas.Object);
            element.Rect!.PlaceAtAnchor(new(0.5f), new(100));
            element.Add<BoxGraphic>();
            var button = element.Add<Button>();
            button.Clicked.Add(onClick);
            return element.Add<BackButtonUI>(backButton => backButton.button = button);
        }

        void PressBack()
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
        var delay = GameData.Get<RuntimePagesDelayStateScriptable>();
        new SceneObject("delay").Add<PageDelayController>();
        Assert.False(LastsAfter(new TriggerClosePopup(), 62));
        Assert.True(LastsAfter(new TriggerChangePage("MAP"), 30));
        Assert.True(LastsAfter(new TriggerOpenPopup("A"), 50));
        StepWorld(62);
        Assert.False(LastsAfter(new TriggerChangePage("MAP"), 1));

        bool LastsAfter(GameEvent command, int steps)
        {
            Send(command);
            StepWorld(steps);
            return delay.Data.pagesDelayState;
        }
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
        foreach (var page in (string[])["OFFER", "NEWS", "NEWS", "LETTER"])
            Send(new TriggerQueuedUIPage(page, canAccumulate: false));
        StepWorld(10);
        Assert.Empty(opened);

        Send(new TriggerChangePage("CITY"));
        StepWorld(10);
        Assert.Equal(["NEWS"], opened);

        city.Data.SetDoingFeedback(true);
        Send(new TriggerClosePopup());
        StepWorld(10);
        Assert.Equal(["NEWS"], opened);
        city.Data.SetDoingFeedback(false);
        StepWorld(10);
        Assert.Equal(["NEWS", "LETTER"], opened);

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
        ScenePages.AddPage(World,
            new("LETTER", static _ => throw new InvalidOperationException()) { IsPopup = true, QueueSettings = (QueuedPageKind.Important, 1) });
        new SceneObject("queue").Add<QueuedPageController>(static queue =>
        {
            queue.listenToGlobalEvents = true;
            queue.pagesQueueCanRun = ["CITY"];
        });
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
            queue.controlledPagesProperties = [new("GIFT", isPopup: true, priority: 17, []), .. ((string[])["NEWS", "PIG", "OFFER"])
                .Select(static (name, index) => new QueuedPageData(name, isPopup: true, 60 + index, [], kind: QueuedPageKind.Unsolicited))];
        });
        foreach (var page in (string[])["OFFER", "PIG", "NEWS"])
            Send(new TriggerQueuedUIPage(page, canAccumulate: false));
        Send(new TriggerChangePage(CityPages.Main));
        StepWorld(60);

        // queues a reward last, which must still open before all other pages
        Send(new TriggerQueuedUIPage("GIFT", canAccumulate: false));
        Assert.Equal("GIFT", Next());

        // closes a popup above the store; no queued page may open, because the store is still open
        Send(new TriggerOpenPopup("STORE"));
        Send(new TriggerOpenPopup("THANKS"));
        Send(new TriggerClosePopup());
        Assert.Equal("STORE", Next());
        Send(new TriggerClosePopup());
        Send(new TriggerClosePopup());
        Assert.Equal("NEWS", Next());
        Send(new TriggerClosePopup());
        Assert.Equal("", Next());

        // waits for ten minutes, after which another page may open by itself, but not just after a tap
        StepWorld(600 * GameTime.StepsPerSecond);
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, default));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, default));
        StepWorld(2);
        Send(new TriggerChangePage(CityPages.BuildingRadialMenu));
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Equal("", Next());
        Send(new TriggerChangePage("MAP"));
        Send(new TriggerChangePage(CityPages.Main));
        Assert.Equal("PIG", Next());

        string Next()
        {
            StepWorld(200);
            return pages.Data.GetCurrentPopup();
        }
    }

    [Fact]
    public void Loading_overlay_stays_until_all_its_requests_have_ended()
    {
        List<int> reports = [];
        EventManager.Instance.AddListener<OnLoadingUI>(report => reports.Add(report.showingLoadingScreens.Count));
        var overlay = new SceneObject("overlay").Add<RecordingTransition>(transition => transition.hasEntered = false);
        var screens = new SceneObject("overlays").Add<UILoadingScreen>(
            screen => screen.dictionaryLoadingScreen[LoadingScreenType.MINIMAL] = new(overlay));
        Send(new TriggerLoadingUI(true, LoadingScreenType.NONE));
        Send(new TriggerLoadingUI(true, LoadingScreenType.MINIMAL));
        Send(new TriggerLoadingUI(true, LoadingScreenType.MINIMAL));
        Send(new TriggerLoadingUI(false, LoadingScreenType.MINIMAL));
        Assert.Equal(["in"], overlay.RecordedCalls);
        Send(new TriggerLoadingUI(false, LoadingScreenType.MINIMAL));
        Send(new TriggerLoadingUI(false, LoadingScreenType.MINIMAL));
        Assert.Equal(["in", "out"], overlay.RecordedCalls);
        Assert.Equal([1, 0], reports);

        // opens a loading overlay and never closes it; it must disappear by itself after a while
        Send(new TriggerLoadingUI(true, LoadingScreenType.MINIMAL));
        Send(new TriggerLoadingUIChangeCount(LoadingScreenType.MINIMAL));
        Assert.True(overlay.hasEntered);
        StepWorld(70);
        Assert.Equal(["in", "out", "in", "off"], overlay.RecordedCalls);
        Assert.Equal([1, 0, 1, 0], reports);
        Assert.False(screens.IsShow(LoadingScreenType.MINIMAL));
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
        Assert.Equal(["on"], transition.RecordedCalls);
        Send(new TriggerChangePage("SHOP"));
        Send(new TriggerChangePage("MAP"));
        Send(new TriggerOpenPopup("ITEM"));
        Send(new TriggerClosePopup());
        Assert.Equal(["on", "out", "in", "out", "in"], transition.RecordedCalls);
        element.SetActive(false);
        Send(new TriggerChangePage("SHOP"));
        Assert.False(hider.IsVisible);
        Assert.Equal(5, transition.RecordedCalls.Count);
        element.SetActive(true);
        Assert.Equal("out", transition.RecordedCalls[^1]);
    }

    [Fact]
    public void Buttons_are_disabled_during_page_changes_and_city_animations()
    {
        new SceneObject("delay").Add<PageDelayController>();
        var city = GameData.CityAnimation;
        var plain = Delayed<DelayPageButton>();
        var patient = Delayed<CheckCitybuildingFeedbackAndDelayPage>();
        city.SetDoingFeedback(true);
        StepWorld();
        Assert.True(plain.Interactable);
        Assert.True(patient.Interactable);
        Send(new TriggerChangePage("MAP"));
        StepWorld(2);
        Assert.False(plain.Interactable);
        Assert.False(patient.Interactable);
        StepWorld(65);
        Assert.True(plain.Interactable);
        Assert.False(patient.Interactable);
        city.SetDoingFeedback(false);
        StepWorld();
        Assert.True(patient.Interactable);

        static T Delayed<T>() where T : DelayPageButton, new() =>
            new SceneObject("button", rect: true).Add<T>(static one => one.pageButton = one.Object.Add<Button>());
    }

    [Fact]
    public void Tabs_and_canvases_react_to_the_open_page_or_popup()
    {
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
        foreach (var (page, isSelected) in new[] { ("MAP", true), ("SHOP", true), ("HOME", false) })
        {
            Send(new TriggerChangePage(page));
            Assert.Equal(isSelected ? selected : normal, image.Picture);
            Assert.Equal(!isSelected, button.IsInteractable);
        }

        var canvas = Canvas.Create("canvas");
        new SceneObject("watch").Add<DisableCanvasOnPopups>(disabler => disabler.canvas = canvas);
        var element = new SceneObject("element");
        var hider = element.Add<UIPageHideOnPopup>(component => (component.transitionHide, component.hideOn) = (element.Add<RecordingTransition>(), ["A"]));
        Send(new TriggerOpenPopup("B"));
        Assert.False(canvas.Enabled);
        Assert.True(hider.IsVisible);
        Send(new TriggerOpenPopup("A"));
        Assert.False(hider.IsVisible);
        Send(new TriggerClosePopup());
        Assert.False(canvas.Enabled);
        Assert.True(hider.IsVisible);
        Send(new TriggerClosePopup());
        Assert.True(canvas.Enabled);
    }

    [Fact]
    public void The_top_bar_is_off_while_rewards_or_collections_are_presented()
    {
        var canvas = Canvas.Create("top bar");
        new SceneObject("fixer").Add<TopHudFixer>(fixer => fixer.targetCanvas = canvas);
        var rewards = new SceneObject("rewards").Add<GroupTransition>();
        var collections = new SceneObject("collections").Add<GroupTransition>();
        rewards.Object.Add<RewardsView>(view => view.rewardViewTransition = rewards);
        collections.Object.Add<GlobalCollectionUnlockedView>(view => view.groupTransition = collections);
        foreach (var (hasRewards, hasCollections) in new[] { (false, true), (true, false), (false, false) })
        {
            rewards.hasEntered = hasRewards;
            collections.hasEntered = hasCollections;
            StepWorld(30);
            Assert.Equal(!hasRewards && !hasCollections, canvas.Enabled);
        }
    }

    [Fact]
    public void Page_trigger_components_send_their_configured_events()
    {
        Send(new TriggerChangePage("SHOP"));
        List<GameEvent> sent = [];
        var bus = EventManager.Instance;
        bus.AddListener<TriggerChangePage>(sent.Add);
        bus.AddListener<TriggerChangeSubPage>(sent.Add);
        bus.AddListener<TriggerOpenPopup>(sent.Add);
        bus.AddListener<TriggerClosePopup>(sent.Add);
        bus.AddListener<TriggerQueuedUIPage>(sent.Add);
        bus.AddListener<TriggerBuyMoreStore>(sent.Add);
        bus.AddListener<TriggerChangeCamera>(sent.Add);
        var sender = new SceneObject("home");
        sender.Add<UIDoTriggerPageComponent>(static trigger => trigger.targetPage = "MAP").TriggerGlobalPageEvent();
        sender.Add<UIDoTriggerSubPageComponent>(static trigger => trigger.targetPage = "TAB").DispatchEvent();
        sender.Add<UIDoTriggerPopupComponent>(static trigger => (trigger.targetPopup, trigger.alsoCloseCurrentOpenPopup) = ("OFFER", true)).DispatchEvent();
        sender.Add<UIDoTriggerPopupComponent>(static trigger => (trigger.openPopup, trigger.closeAllPopups) = (false, true)).DispatchEvent();
        sender.Add<DoTriggerQueuedUIPage>(static trigger => (trigger.targetPage, trigger.ignoreTutorial) = ("NEWS", true)).DispatchEvent();
        sender.Add<DoTriggerChangePage>(static trigger => trigger.changePageType = DoTriggerChangePage.ChangePageType.PREVIOUS).DipatchEvent();
        sender.Add<DoTriggerGoToStore>(static trigger => (trigger.goToPreviousPage, trigger.storeSession) = (true, "SC")).DipatchEvent();
        Assert.Equal(
        [
            new TriggerChangePage("MAP"), new TriggerChangeSubPage("TAB"), new TriggerOpenPopup("OFFER", true), new TriggerClosePopup(true),
            new TriggerQueuedUIPage("NEWS", canAccumulate: false, ignoreTutorial: true),
            new TriggerChangePage("SHOP"), new TriggerBuyMoreStore("SHOP", "", "SC"),
        ], sent);

        sent.Clear();
        var arrived = false;
        var camera = sender.Add<DoTriggerCameraWithPage>(static trigger => (trigger.page, trigger.cameraType) = ("MAP", MyCameraType.MAP));
        camera.SetCallBack(() => arrived = true);
        camera.DipatchEvent();
        Assert.Equal(2, sent.Count);
        Assert.Equal("IN_TRANSITION", pages.Data.currentPage);
        Assert.False(arrived);
        var onTransitionEnd = Assert.IsType<TriggerChangeCamera>(sent[1]).callbackTransition!;

        // the camera shows another view by now, so the end of its movement must not open the map's page
        onTransitionEnd();
        Assert.Equal("IN_TRANSITION", pages.Data.currentPage);
        Assert.True(arrived);
        GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera = MyCameraType.MAP;
        onTransitionEnd();
        Assert.Equal("MAP", pages.Data.currentPage);
    }

    [Fact]
    public void Power_up_is_hidden_until_its_unlock_level()
    {
        var kick = GameData.Get<SettingsPowerUpScriptable>().Data.kick;
        kick.unlockLevel = 3;
        kick.costData.currencySubType = CurrencyType.POWER_UP_KICK;
        var element = new SceneObject("kicks");
        var hider = element.Add<UIPagePowerUpHiderState>(component =>
        {
            component.initialState = false;
            component.transitionHide = element.Add<RecordingTransition>();
            component.currencyType = CurrencyType.POWER_UP_KICK;
        });
        Assert.False(hider.IsVisible);
        GameData.PlayerStatus.level = 3;
        Send(new TriggerChangePage("MAP"));
        Assert.True(hider.IsVisible);
    }

    sealed class RecordingTransition : BaseTransition
    {
        public List<string> RecordedCalls = [];

        public override void DoTween(bool doEnable)
        {
            if (doEnable != hasEntered)
                RecordedCalls.Add(doEnable ? "in" : "out");
            base.DoTween(doEnable);
        }

        public override void SetState(bool doEnable)
        {
            RecordedCalls.Add(doEnable ? "on" : "off");
            base.SetState(doEnable);
        }
    }
}
