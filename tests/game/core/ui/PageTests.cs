namespace Tests.Game.Core.Ui;

/// <summary>Tests pages, popups and sub-pages, which are opened and closed by their names.</summary>
public sealed class PageTests : UiTest
{
    readonly List<string> log = [];

    public PageTests() => new SceneObject("record").Add<PagesController>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    UIPage Page(string name, params List<string> showOn) => new SceneObject(name).Add<UIPage>(page =>
    {
        page.showOn = [name, .. showOn];
        page.onEnterPage.Add(() => log.Add("+" + name));
        page.onExitPage.Add(() => log.Add("-" + name));
    });

    T Control<T>(params List<UIBasePage> pages) where T : UIBaseController, new() =>
        new SceneObject("controller").Add<T>(controller => (controller.listenToGlobalEvents, controller.controlledPages) = (true, pages));

    [Fact]
    public void One_page_is_open_at_a_time_and_the_way_back_leads_to_the_last()
    {
        var controller = Control<UIPagesController>(Page("A"), Page("B", "B2"));
        foreach (var page in (string[])["A", "A", "B", "B2", "A"])
            Send(new TriggerChangePage(page));
        Send(new TriggerGoToPreviousPage());
        Send(new TriggerGoToPreviousPage());
        Assert.Equal(["+A", "-A", "+B", "+A", "-B", "-A", "+B", "+A", "-B"], log);
        controller.Object.SetActive(false);
        Send(new TriggerChangePage("B"));
        Assert.Equal("A", controller.currentPage);
    }

    [Fact]
    public void Of_several_popups_the_top_one_shows_whatever_the_page()
    {
        Control<UIPopupsController>(Page("A"), Page("B"), Page("C"));
        foreach (var popup in (string[])["A", "A", "B"])
            Send(new TriggerOpenPopup(popup));
        Send(new TriggerOpenPopup("C", closeCurrentOpenPopup: true));
        Send(new TriggerChangePage("elsewhere"));
        Assert.Equal(["+A", "-A", "+B", "-B", "+C"], log);
        log.Clear();
        for (var times = 0; times < 4; times++)
            Send(new TriggerClosePopup());
        Assert.Equal(["+A", "-C", "-A"], log);
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Send(new TriggerClosePopup(closeAllPopups: true));
        Assert.Equal(["+A", "-A", "+B", "-B"], log.TakeLast(4));
    }

    [Fact]
    public void Sub_pages_change_only_inside_an_open_page()
    {
        var owner = Page("owner");
        var subPages = Control<UISubPagesController>(Page("A"), Page("B"));
        (subPages.ownerPage, subPages.defaultPage) = (owner, "A");
        Send(new TriggerChangeSubPage("B"));
        Assert.Empty(log);
        owner.SetPageOn();
        subPages.OpenDefaultPage();
        Send(new TriggerChangeSubPage("B"));
        subPages.GoToPreviousPage();
        Assert.Equal(["+A", "-A", "+B", "+A", "-B"], log);
    }

    [Fact]
    public void Content_opened_again_within_its_last_second_stays_and_content_closed_while_loading_never_shows()
    {
        var loading = new TaskCompletionSource<object?>();
        World.Assets.Register("slow", () => loading.Task);
        var page = new SceneObject("page", Screen).Add<UIAddressablePage>(static page => page.assetReference = "slow");
        page.SetPageEnableStatus(true);
        page.SetPageEnableStatus(false);
        loading.SetResult((Func<SceneObject?, SceneObject>)(parent =>
        {
            var content = Page("content");
            content.Object.SetParent(parent);
            return content.Object;
        }));
        Step(3);
        Assert.Equal((0, null), (log.Count, page.spawnedPage));

        page.SetPageEnableStatus(true);
        Step(3);
        page.SetPageEnableStatus(false);
        Step(30);
        page.SetPageEnableStatus(true);
        Step(90);
        Assert.Equal(["+content", "-content", "+content"], log);
        Assert.NotNull(page.spawnedPage.OrNull());
    }

    [Fact]
    public void A_fading_element_takes_no_touches_and_the_last_request_wins()
    {
        var box = Box(Screen, "box", new(100));
        var fade = box.Add<CanvasGroupTransition>(static fade => fade.disableGOWhenDone = true);
        fade.SetState(false);
        Assert.False(box.ActiveSelf);
        fade.DoTween(true);
        Step(6);
        Assert.Equal((true, false, true), (fade.TargetCanvas.CatchesTouches, fade.TargetCanvas.Interactable, fade.TargetCanvas.Alpha is > 0 and < 1));
        fade.DoTween(false);
        fade.DoTween(true);
        Step(30);
        Assert.Equal((true, true, 1f), (box.ActiveSelf, fade.TargetCanvas.Interactable, fade.TargetCanvas.Alpha));
    }

    [Fact]
    public void On_the_kit_page_popups_take_turns_and_one_comes_with_its_scene()
    {
        new KitFeature().AddTo(World);
        new SceneLoadingFeature().AddTo(World);
        World.Scenes.Load("kit");
        Step(30);
        Click("Three in turn");
        for (var letter = 1; letter <= 3; letter++)
        {
            Step(40);
            Assert.Single(Popups());
            Send(new TriggerClosePopup());
        }
        Step(40);
        Assert.Empty(Popups());

        Click("Another scene");
        Step(240);
        Assert.Equal((2, "POPUP_KIT_FAR"), (World.Scenes.Loaded.Count, Popups().Single().showOn[0]));
        Popups().Single().Object.GetInBranch<BackButtonUI>()!.OnBack();
        Step(120);
        Assert.Equal((1, true), (World.Scenes.Loaded.Count, World.Scenes.FindObject("IN_KIT_FIRST")!.Get<UIPage>()!.isPageEnabled));

        void Click(string name) => World.Scenes.FindObject(name)!.Get<Button>()!.Click();

        IEnumerable<UIPage> Popups() => World.Scenes.FindAll<UIPage>().Where(static page => page.isPageEnabled
            && page.showOn is [var name, ..] && name.StartsWith("POPUP_KIT", StringComparison.Ordinal));
    }
}
