namespace Tests.Game.Core.Ui;

/// <summary>Tests pages, popups and sub-pages, which are opened and closed by their names.</summary>
public sealed class PageTests : UiTest
{
    /// <summary>The pages that were opened and closed, such as "+A" and "-A".</summary>
    readonly List<string> pageLog = [];

    public PageTests() => new SceneObject("record").Add<PagesController>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    /// <param name="showOn">More names by which the page is opened, besides its own.</param>
    UIPage AddPage(string name, params List<string> showOn) => new SceneObject(name).Add<UIPage>(page =>
    {
        page.showOn = [name, .. showOn];
        page.onEnterPage.Add(() => pageLog.Add("+" + name));
        page.onExitPage.Add(() => pageLog.Add("-" + name));
    });

    T AddController<T>(params List<UIBasePage> pages) where T : UIBaseController, new() => new SceneObject("controller").Add<T>(controller =>
    {
        controller.listenToGlobalEvents = true;
        controller.controlledPages = pages;
    });

    [Fact]
    public void Opening_a_page_closes_the_previous_one_and_back_returns_to_it()
    {
        var controller = AddController<UIPagesController>(AddPage("A"), AddPage("B", "B2"));

        // a page that is open already stays open, also if it is requested by its other name
        foreach (var page in (string[])["A", "A", "B", "B2", "A"])
            Send(new TriggerChangePage(page));
        Assert.Equal(["+A", "-A", "+B", "+A", "-B"], pageLog);

        // going back twice leads to B and then to A again
        pageLog.Clear();
        Send(new TriggerGoToPreviousPage());
        Send(new TriggerGoToPreviousPage());
        Assert.Equal(["-A", "+B", "+A", "-B"], pageLog);

        // an inactive controller ignores the event
        controller.Object.SetActive(false);
        Send(new TriggerChangePage("B"));
        Assert.Equal("A", controller.currentPage);
    }

    [Fact]
    public void Only_the_topmost_popup_is_shown_even_after_a_page_change()
    {
        AddController<UIPopupsController>(AddPage("A"), AddPage("B"), AddPage("C"));

        // opens A, then B above it, and then C instead of B; the change of pages must close no popup
        foreach (var popup in (string[])["A", "A", "B"])
            Send(new TriggerOpenPopup(popup));
        Send(new TriggerOpenPopup("C", closeCurrentOpenPopup: true));
        Send(new TriggerChangePage("elsewhere"));
        Assert.Equal(["+A", "-A", "+B", "-B", "+C"], pageLog);

        // C has replaced B, so A appears again when C closes
        pageLog.Clear();
        for (var times = 0; times < 4; times++)
            Send(new TriggerClosePopup());
        Assert.Equal(["+A", "-C", "-A"], pageLog);

        // if all popups close at once, the one below doesn't appear for a moment
        pageLog.Clear();
        Send(new TriggerOpenPopup("A"));
        Send(new TriggerOpenPopup("B"));
        Send(new TriggerClosePopup(closeAllPopups: true));
        Assert.Equal(["+A", "-A", "+B", "-B"], pageLog);
    }

    [Fact]
    public void Sub_pages_change_only_inside_an_open_page()
    {
        var owner = AddPage("owner");
        var subPages = AddController<UISubPagesController>(AddPage("A"), AddPage("B"));
        subPages.ownerPage = owner;
        subPages.defaultPage = "A";

        // the page that contains the sub-pages is still closed
        Send(new TriggerChangeSubPage("B"));
        Assert.Empty(pageLog);

        // inside the open page, the player goes from A to B and back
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

        // the page is closed before its content is loaded, so it must not appear afterwards
        page.SetPageEnableStatus(true);
        page.SetPageEnableStatus(false);
        loading.SetResult((Func<SceneObject?, SceneObject>)CreateContent);
        StepWorld(3);
        Assert.Empty(pageLog);
        Assert.Null(page.spawnedPage);

        // the page is opened again half a second after it was closed, before its content is destroyed
        page.SetPageEnableStatus(true);
        StepWorld(3);
        page.SetPageEnableStatus(false);
        StepWorld(30);
        page.SetPageEnableStatus(true);
        StepWorld(90);
        Assert.Equal(["+content", "-content", "+content"], pageLog);
        Assert.NotNull(page.spawnedPage.NullIfDestroyed());

        SceneObject CreateContent(SceneObject? parent)
        {
            var content = AddPage("content");
            content.Object.SetParent(parent);
            return content.Object;
        }
    }

    [Fact]
    public void Fading_element_is_not_interactable_until_the_fade_in_ends()
    {
        var box = AddBox(Screen, "box", new(100));
        var fade = box.Add<CanvasGroupTransition>(static fade => fade.disableGOWhenDone = true);
        fade.SetState(false);
        Assert.False(box.IsActiveSelf);

        // while the box fades in, it blocks touches on what lies behind it, but can't be tapped itself
        fade.Show();
        StepWorld(6);
        Assert.True(fade.TargetCanvas.CatchesTouches);
        Assert.False(fade.TargetCanvas.IsInteractable);
        Assert.True(fade.TargetCanvas.Alpha is > 0 and < 1);

        // reversed twice, the fade still ends with a visible box
        fade.Hide();
        fade.Show();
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

        // this button queues three popups at once
        Click("Three in turn");
        for (var popupNumber = 1; popupNumber <= 3; popupNumber++)
        {
            StepWorld(40);
            Assert.Single(GetOpenPopups());
            Send(new TriggerClosePopup());
        }

        StepWorld(40);
        Assert.Empty(GetOpenPopups());

        // this button opens a popup whose scene is loaded first, and unloaded when the popup closes
        Click("Another scene");
        StepWorld(240);
        Assert.Equal(2, World.Scenes.Loaded.Count);
        var popupOfOtherScene = GetOpenPopups().Single();
        Assert.Equal("POPUP_KIT_FAR", popupOfOtherScene.showOn[0]);

        // its back button leads back to the first page
        popupOfOtherScene.Object.GetInBranch<BackButtonUI>()!.OnBack();
        StepWorld(120);
        Assert.Single(World.Scenes.Loaded);
        Assert.True(World.Scenes.FindObject("IN_KIT_FIRST")!.Get<UIPage>()!.isPageEnabled);

        void Click(string name) => World.Scenes.FindObject(name)!.Get<Button>()!.Click();

        IEnumerable<UIPage> GetOpenPopups() => World.Scenes.FindAll<UIPage>().Where(static page => page.isPageEnabled
            && page.showOn is [var name, ..] && name.StartsWith("POPUP_KIT", StringComparison.Ordinal));
    }
}
