namespace Tests.Game.Core.Ui;

/// <summary>Tests pages, popups and sub-pages, which are opened and closed by their names.</summary>
public sealed class PageTests : UiTest
{
    readonly List<string> pageLog = [];

    public PageTests() => new SceneObject("record").Add<PagesController>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    UIPage AddPage(string name, params List<string> showOn) => new SceneObject(name).Add<UIPage>(page =>
    {
        page.showOn = [name, .. showOn];
        page.onEnterPage.Add(() => pageLog.Add("+" + name));
        page.onExitPage.Add(() => pageLog.Add("-" + name));
    });

    T AddController<T>(params List<UIBasePage> pages) where T : UIBaseController, new() =>
        new SceneObject("controller").Add<T>(controller => (controller.listenToGlobalEvents, controller.controlledPages) = (true, pages));

    [Fact]
    public void Opening_a_page_closes_the_previous_one_and_back_returns_to_it()
    {
        var controller = AddController<UIPagesController>(AddPage("A"), AddPage("B", "B2"));
        foreach (var page in (string[])["A", "A", "B", "B2", "A"])
            Send(new TriggerChangePage(page));
        Send(new TriggerGoToPreviousPage());
        Send(new TriggerGoToPreviousPage());
        Assert.Equal(["+A", "-A", "+B", "+A", "-B", "-A", "+B", "+A", "-B"], pageLog);
        controller.Object.SetActive(false);
        Send(new TriggerChangePage("B"));
        Assert.Equal("A", controller.currentPage);
    }

    [Fact]
    public void Only_the_topmost_popup_is_shown_even_after_a_page_change()
    {
        AddController<UIPopupsController>(AddPage("A"), AddPage("B"), AddPage("C"));
        foreach (var popup in (string[])["A", "A", "B"])
            Send(new TriggerOpenPopup(popup));
        Send(new TriggerOpenPopup("C", closeCurrentOpenPopup: true));
        Send(new TriggerChangePage("elsewhere"));
        Assert.Equal(["+A", "-A", "+B", "-B", "+C"], pageLog);
        pageLog.Clear();
        for (var times = 0; times < 4; times++)
            Send(new TriggerClosePopup());
        Assert.Equal(["+A", "-C", "-A"], pageLog);
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Send(new TriggerClosePopup(closeAllPopups: true));
        Assert.Equal(["+A", "-A", "+B", "-B"], pageLog.TakeLast(4));
    }

    [Fact]
    public void Sub_pages_change_only_inside_an_open_page()
    {
        var owner = AddPage("owner");
        var subPages = AddController<UISubPagesController>(AddPage("A"), AddPage("B"));
        subPages.ownerPage = owner;
        subPages.defaultPage = "A";
        Send(new TriggerChangeSubPage("B"));
        Assert.Empty(pageLog);
        owner.SetPageOn();
        subPages.OpenDefaultPage();
        Send(new TriggerChangeSubPage("B"));
        subPages.GoToPreviousPage();
        Assert.Equal(["+A", "-A", "+B", "+A", "-B"], pageLog);
    }

    [Fact]
    public void Page_content_follows_the_last_request_while_it_loads_or_closes()
    {
        var loading = new TaskCompletionSource<object?>();
        World.Assets.Register("slow", () => loading.Task);
        var page = new SceneObject("page", Screen).Add<UIAddressablePage>(static page => page.assetReference = "slow");
        page.SetPageEnableStatus(true);
        page.SetPageEnableStatus(false);
        loading.SetResult((Func<SceneObject?, SceneObject>)(parent =>
        {
            var content = AddPage("content");
            content.Object.SetParent(parent);
            return content.Object;
        }));
        StepWorld(3);
        Assert.Empty(pageLog);
        Assert.Null(page.spawnedPage);

        page.SetPageEnableStatus(true);
        StepWorld(3);
        page.SetPageEnableStatus(false);
        StepWorld(30);
        page.SetPageEnableStatus(true);
        StepWorld(90);
        Assert.Equal(["+content", "-content", "+content"], pageLog);
        Assert.NotNull(page.spawnedPage.NullIfDestroyed());
    }

    [Fact]
    public void Fading_element_is_not_interactable_until_the_fade_in_ends()
    {
        var box = AddBox(Screen, "box", new(100));
        var fade = box.Add<CanvasGroupTransition>(static fade => fade.disableGOWhenDone = true);
        fade.SetState(false);
        Assert.False(box.IsActiveSelf);
        fade.DoTween(true);
        StepWorld(6);
        Assert.True(fade.TargetCanvas.CatchesTouches);
        Assert.False(fade.TargetCanvas.IsInteractable);
        Assert.True(fade.TargetCanvas.Alpha is > 0 and < 1);
        fade.DoTween(false);
        fade.DoTween(true);
        StepWorld(30);
        Assert.True(box.IsActiveSelf);
        Assert.True(fade.TargetCanvas.IsInteractable);
        Assert.Equal(1f, fade.TargetCanvas.Alpha);
    }

    [Fact]
    public void Queued_popups_open_one_by_one_and_can_come_from_another_scene()
    {
        new UiKitTestScenesFeature().AddTo(World);
        new SceneLoadingFeature().AddTo(World);
        World.Scenes.Load("kit");
        StepWorld(30);
        Click("Three in turn");
        for (var letter = 1; letter <= 3; letter++)
        {
            StepWorld(40);
            Assert.Single(Popups());
            Send(new TriggerClosePopup());
        }

        StepWorld(40);
        Assert.Empty(Popups());

        Click("Another scene");
        StepWorld(240);
        Assert.Equal(2, World.Scenes.Loaded.Count);
        Assert.Equal("POPUP_KIT_FAR", Popups().Single().showOn[0]);
        Popups().Single().Object.GetInBranch<BackButtonUI>()!.OnBack();
        StepWorld(120);
        Assert.Single(World.Scenes.Loaded);
        Assert.True(World.Scenes.FindObject("IN_KIT_FIRST")!.Get<UIPage>()!.isPageEnabled);

        void Click(string name) => World.Scenes.FindObject(name)!.Get<Button>()!.Click();

        IEnumerable<UIPage> Popups() => World.Scenes.FindAll<UIPage>().Where(static page => page.isPageEnabled
            && page.showOn is [var name, ..] && name.StartsWith("POPUP_KIT", StringComparison.Ordinal));
    }
}
