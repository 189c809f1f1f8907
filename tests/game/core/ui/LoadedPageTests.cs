using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Tests pages that must load data before they can open.</summary>
public sealed class LoadedPageTests : WorldTest
{
    /// <summary>For each kind of loading overlay: how many requests to show it haven't ended yet.</summary>
    readonly Dictionary<LoadingScreenType, int> overlayCounts = [];

    /// <summary>What has happened: "in" and "out" if a page appears and disappears, and "loaded NAME" if it is loaded.</summary>
    readonly List<string> pageLog = [];

    readonly UIPagesController pagesController;

    public LoadedPageTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(command =>
            overlayCounts[command.loadingType] = overlayCounts.GetValueOrDefault(command.loadingType) + (command.doShow ? 1 : -1));
        EventManager.Instance.AddListener<OnPageLoad>(loaded => pageLog.Add("loaded " + loaded.page.Object.Name));
        pagesController = new SceneObject("pages").Add<UIPagesController>();
    }

    T AddPage<T>(string name, Action<T>? configure = null) where T : UIBasePage, new()
    {
        var page = new SceneObject(name).Add<T>(page =>
        {
            page.showOn = [name];
            configure?.Invoke(page);
        });
        pagesController.AddPage(page);
        return page;
    }

    void LogPage(UIPage page)
    {
        page.onEnterPage.Add(() => pageLog.Add("in"));
        page.onExitPage.Add(() => pageLog.Add("out"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_page_shows_when_its_loader_is_done_unless_it_was_closed(bool hasFade)
    {
        var page = AddPage<CustomUIPage>("shop", page => page.fadeTransition = hasFade);
        LogPage(page);
        var loader = page.Object.Add<ControlledLoader>();

        // the page waits for its data, even if this takes longer than the overlay needs to cover the screen
        pagesController.GoToPage("shop");
        StepWorld(60);
        Assert.Equal(hasFade ? 1 : 0, overlayCounts.GetValueOrDefault(LoadingScreenType.GATE_TRANSITION));
        Assert.Empty(pageLog);

        // the data arrives, the page appears, and the player goes on to the next page
        loader.Completion.SetResult();
        StepWorld(2);
        pagesController.GoToPage("map");
        Assert.Equal(["in", "loaded shop", "out"], pageLog);

        // the page is closed before its data arrives, so it must not appear
        loader.Completion = new();
        pagesController.GoToPage("shop");
        pagesController.GoToPage("map");
        loader.Completion.SetException(new InvalidOperationException("no connection"));
        StepWorld(120);
        Assert.Equal(3, pageLog.Count);
        Assert.All(overlayCounts.Values, static count => Assert.Equal(0, count));
    }

    [Theory]
    [InlineData(typeof(CustomUIPage))]
    [InlineData(typeof(CustomUIPageAddressable))]
    [InlineData(typeof(UIAddressablePage))]
    public void Page_that_fails_to_load_returns_to_the_previous_page(Type pageType)
    {
        // opens the shop from the map, and lets its data fail
        List<OnPageFailed> failures = [];
        EventManager.Instance.AddListener<OnPageFailed>(failures.Add);
        var dataLoading = new TaskCompletionSource();
        var page = AddFailingPage(pageType, dataLoading);
        StepWorld();
        pagesController.GoToPage("map");
        pagesController.GoToPage("shop");
        dataLoading.SetException(new InvalidOperationException("no connection"));
        StepWorld(120);

        // the player must be on the map again, without any loading overlay
        Assert.Equal("map", pagesController.currentPage);
        var failure = Assert.Single(failures);
        Assert.False(failure.hasNoPreviousPage);
        Assert.False(page.isPageEnabled);
        Assert.All(overlayCounts.Values, static count => Assert.Equal(0, count));
    }

    /// <summary>Adds a page "shop" whose content doesn't exist or, for a page without content of its own, whose data fails to load.</summary>
    UIBasePage AddFailingPage(Type pageType, TaskCompletionSource dataLoading)
    {
        if (pageType == typeof(CustomUIPageAddressable))
            return AddPage<CustomUIPageAddressable>("shop", static page => page.assetReference = "nothing");
        if (pageType == typeof(UIAddressablePage))
            return AddPage<UIAddressablePage>("shop", static page => page.assetReference = "nothing");

        var page = AddPage<CustomUIPage>("shop");
        page.Object.Add<ControlledLoader>().Completion = dataLoading;
        return page;
    }

    [Fact]
    public void Page_that_fails_while_opening_is_closed_again()
    {
        var page = AddPage<CustomUIPage>("shop", static page => page.fadeTransition = false);
        LogPage(page);
        page.onEnterPage.Add(static () => throw new InvalidOperationException("nothing to sell"));

        pagesController.GoToPage("shop");
        StepWorld(2);
        Assert.False(page.isPageEnabled);
        Assert.Equal(["in", "out"], pageLog);
    }

    [Fact]
    public void Page_content_is_created_on_opening_and_destroyed_a_second_after_closing()
    {
        World.Assets.RegisterTemplate("college", parent =>
        {
            var content = new SceneObject("content", parent, rect: true);
            LogPage(content.Add<UIPage>());
            return content;
        });
        var page = AddPage<CustomUIPageAddressable>("college", static page =>
        {
            page.assetReference = "college";
            page.fadeTransition = false;
        });

        pagesController.GoToPage("college");
        StepWorld(3);
        var firstContent = page.spawnedPage;

        // opened again at once, the page waits until its first content is destroyed
        pagesController.GoToPage("map");
        pagesController.GoToPage("college");
        StepWorld(30);
        Assert.Equal(["in", "loaded content", "out"], pageLog);

        // a second after it was closed, its first content is destroyed, and new content appears
        StepWorld(40);
        Assert.Equal(["in", "loaded content", "out", "in", "loaded content"], pageLog);
        Assert.True(firstContent!.IsDestroyed);

        // closed for more than a second, the page keeps no content
        pagesController.GoToPage("map");
        StepWorld(70);
        Assert.Null(page.spawnedPage);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
        Assert.Equal(0, overlayCounts[LoadingScreenType.MINIMAL]);
    }

    /// <param name="isSceneLoaded">Whether the other scene can be loaded.</param>
    /// <param name="expectedLog">The expected entries of the page log in alphabetical order. PAINTINGS is the popup in the other scene.</param>
    [Theory]
    [InlineData(true, "loaded gallery,PAINTINGS")]
    [InlineData(false, "")]
    public void Page_in_another_scene_opens_only_if_that_scene_loads(bool isSceneLoaded, string expectedLog)
    {
        var sceneCommands = new List<TriggerSceneBase>();
        EventManager.Instance.AddListener<TriggerLoadScene>(sceneCommands.Add);
        EventManager.Instance.AddListener<TriggerUnloadScene>(sceneCommands.Add);
        EventManager.Instance.AddListener<TriggerOpenPopup>(popup => pageLog.Add(popup.targetPopup));
        var page = AddPage<CustomUIPageAnotherScene>("gallery", static page =>
        {
            page.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Popup;
            page.targetPage = "PAINTINGS";
            page.sceneName = "Gallery";
            page.unloadSceneNames = ["Visit"];
            page.hasDelay = true;
        });

        // loads one scene and unloads the other, behind a loading overlay
        pagesController.GoToPage("gallery");
        StepWorld(50);
        Assert.Equal(["Gallery", "Visit"], sceneCommands.Select(static command => command.sceneName));
        Assert.Equal(1, overlayCounts[page.loadingScreenType]);

        // reports the end of both operations, because no scene is really loaded in this test
        foreach (var command in sceneCommands)
            command.TriggerOnCompleteOperation(isSceneLoaded);
        StepWorld(2);
        Assert.Equal(expectedLog.Split(',', StringSplitOptions.RemoveEmptyEntries), pageLog.Order(StringComparer.OrdinalIgnoreCase));
        Assert.False(page.isPageEnabled);
        Assert.Equal(0, overlayCounts[page.loadingScreenType]);
    }

    [Fact]
    public void Building_is_selected_again_before_its_page_reopens()
    {
        World.Assets.RegisterTemplate("inside", static parent => new SceneObject("inside", parent, rect: true).Add<UIPage>().Object);
        EventManager.Instance.AddListener<TriggerOpenBuilding>(open => pageLog.Add("select " + open.playerBuildingId));
        var city = GameData.City;
        var page = AddPage<CustomUIPageBuilding>("college", static page =>
        {
            page.assetReference = "inside";
            page.fadeTransition = false;
        });

        // the player enters the college, which is selected in the city
        var building = new SceneObject("building").Add<BuildingView>(static view => view.buildingSaveData = new() { playerBuildingId = "7" });
        city.SetSelectedBuilding(building, changeCityStatus: true);
        pagesController.GoToPage("college");
        StepWorld(3);
        Assert.False(city.selectedBuildingIsLoading);
        Assert.Equal(CityBuildingStatus.SELECTED_BUILDING, city.CityBuildingStatus);

        // the player returns to the page when the building isn't selected any more
        pagesController.GoToPage("map");
        city.DeselectBuilding();
        pagesController.GoToPage("college");

        // the page doesn't open itself, but asks the city to select the building, which opens the page
        Assert.Equal(["loaded inside", "select 7"], pageLog);
        Assert.False(page.isPageEnabled);
    }

    /// <summary>Loads until the test completes it.</summary>
    sealed class ControlledLoader : Component, ILoadPage
    {
        public TaskCompletionSource Completion = new();

        public Task Load() => Completion.Task;
    }
}
