namespace Tests.Game.Core.Ui;

/// <summary>Tests pages, popups and sub-pages, which are opened and closed by their names.</summary>
public sealed class PageTests : UiTest
{
    /// <summary>The pages that were opened and closed, such as "+A" and "-A".</summary>
    readonly List<string> pageLog = [];

    public PageTests() => new SceneObject("record").Add<PagesController>();

    static void Send(GameEvent command) => EventManager.Instance.DispatchEvent(command);

    /// <param name="otherName">A second name by which the page can be opened.</param>
    UIPage AddPage(string name, string? otherName = null) => new SceneObject(name).Add<UIPage>(page =>
    {
        page.showOn = otherName is null ? [name] : [name, otherName];
        page.onEnterPage.Add(() => pageLog.Add("+" + name));
        page.onExitPage.Add(() => pageLog.Add("-" + name));
    });

    /// <summary>Adds a controller that opens and closes these pages when events request it.</summary>
    T AddController<T>(params List<UIBasePage> pages) where T : UIBaseController, new() => new SceneObject("controller").Add<T>(controller =>
    {
        controller.listenToGlobalEvents = true;
        controller.controlledPages = pages;
    });

    /// <summary>Sends a command, and checks which pages it opens and closes. Pages react in the order in which they were added.</summary>
    void AssertChanges(GameEvent command, string[] expectedChanges)
    {
        pageLog.Clear();
        Send(command);
        Assert.Equal(expectedChanges, pageLog);
    }

    [Fact]
    public void Opening_a_page_closes_the_previous_one_and_back_returns_to_it()
    {
        var controller = AddController<UIPagesController>(AddPage("A"), AddPage("B", otherName: "B2"));
        AssertChanges(new TriggerChangePage("A"), ["+A"]);
        AssertChanges(new TriggerChangePage("A"), []);
        AssertChanges(new TriggerChangePage("B"), ["-A", "+B"]);
        AssertChanges(new TriggerChangePage("B2"), []);
        AssertChanges(new TriggerChangePage("A"), ["+A", "-B"]);

        // the player goes back from A to B, and from there to A
        AssertChanges(new TriggerGoToPreviousPage(), ["-A", "+B"]);
        AssertChanges(new TriggerGoToPreviousPage(), ["+A", "-B"]);

        // an inactive controller must ignore the event, so page A stays open
        controller.Object.SetActive(false);
        Send(new TriggerChangePage("B"));
        Assert.Equal("A", controller.currentPage);
    }

    [Fact]
    public void Only_the_topmost_popup_is_shown_even_after_a_page_change()
    {
        AddController<UIPopupsController>(AddPage("A"), AddPage("B"), AddPage("C"));

        // each popup hides the one below it
        AssertChanges(new TriggerOpenPopup("A"), ["+A"]);
        AssertChanges(new TriggerOpenPopup("A"), []);
        AssertChanges(new TriggerOpenPopup("B"), ["-A", "+B"]);
        AssertChanges(new TriggerOpenPopup("C", closeCurrentOpenPopup: true), ["-B", "+C"]);
        AssertChanges(new TriggerChangePage("elsewhere"), []);

        // when C closes, A must appear again; A was opened twice, so it must be closed twice
        AssertChanges(new TriggerClosePopup(), ["+A", "-C"]);
        AssertChanges(new TriggerClosePopup(), []);
        AssertChanges(new TriggerClosePopup(), ["-A"]);
        AssertChanges(new TriggerClosePopup(), []);

        // if all popups close at once, A must not appear for a moment
        AssertChanges(new TriggerOpenPopup("A"), ["+A"]);
        AssertChanges(new TriggerOpenPopup("B"), ["-A", "+B"]);
        AssertChanges(new TriggerClosePopup(closeAllPopups: true), ["-B"]);
    }

    [Fact]
    public void Sub_pages_change_only_inside_an_open_page()
    {
        var owner = AddPage("owner");
        var subPages = AddController<UISubPagesController>(AddPage("A"), AddPage("B"));
        subPages.ownerPage = owner;
        subPages.defaultPage = "A";

        // while the owner is closed, none of its sub-pages may open
        Send(new TriggerChangeSubPage("B"));
        Assert.Empty(pageLog);

        // when the owner is open, the player goes from sub-page A to B and back
        owner.SetPageOn();
        subPages.OpenDefaultPage();
        Send(new TriggerChangeSubPage("B"));
        subPages.GoToPreviousPage();
        Assert.Equal(["+A", "-A", "+B", "+A", "-B"], pageLog);
    }

    [Fact]
    public void Page_content_follows_the_last_request_while_it_loads_or_closes()
    {
        // the test decides when the function that creates the page's content is loaded
        var contentLoading = new TaskCompletionSource<object?>();
        World.Assets.Register("slow", () => contentLoading.Task);
        var page = new SceneObject("page", Screen).Add<UIAddressablePage>(static page => page.assetReference = "slow");

        // the page is closed before its content is loaded, so the content must not appear afterwards
        OpenPage();
        ClosePage();
        contentLoading.SetResult((Func<SceneObject?, SceneObject>)CreateContent);
        StepWorld(3);
        Assert.Empty(pageLog);
        Assert.Null(page.spawnedPage);

        // opened again, the page must show its content
        OpenPage();
        StepWorld(3);

        // the content of a closed page is kept for a second; the page is opened again after half a second, so its content must return
        ClosePage();
        StepWorld(30);
        OpenPage();
        StepWorld(90);
        Assert.Equal(["+content", "-content", "+content"], pageLog);
        Assert.NotNull(page.spawnedPage.NullIfDestroyed());

        void OpenPage() => page.SetPageEnableStatus(true);

        void ClosePage() => page.SetPageEnableStatus(false);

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
        // at first, the box is hidden, and therefore inactive
        var box = AddBox(Screen, "box", new(100));
        var fade = box.Add<CanvasGroupTransition>(static transition => transition.disableGOWhenDone = true);
        fade.SetState(doEnable: false);
        Assert.False(box.IsActiveSelf);

        // while the box fades in, it must block touches on what lies behind it, but can't be tapped itself
        fade.Show();
        StepWorld(6);
        Assert.True(fade.TargetCanvas.Alpha is > 0 and < 1);
        Assert.True(fade.TargetCanvas.CatchesTouches);
        Assert.False(fade.TargetCanvas.IsInteractable);

        // when the fade changes its direction, the box must not suddenly look different
        var alphaBeforeChange = fade.TargetCanvas.Alpha;
        fade.Hide();
        Assert.Equal(alphaBeforeChange, fade.TargetCanvas.Alpha);

        // the fade changes its direction again, and must still end with a visible box that can be tapped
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

        // this button queues three popups at once, but only one of them may be open at a time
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

        List<UIPage> GetOpenPopups() => World.Scenes.FindAll<UIPage>().FindAll(static page => page.isPageEnabled && IsPopup(page));

        static bool IsPopup(UIPage page) => page.showOn.Exists(static name => name.StartsWith("POPUP_KIT", StringComparison.Ordinal));
    }
}
