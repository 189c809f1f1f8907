using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Tests pages that must load data before they can open.</summary>
public sealed class LoadedPageTests : WorldTest
{
    /// <summary>For each kind of loading overlay: how many requests to show it haven't ended yet.</summary>
    readonly Dictionary<LoadingScreenType, int> overlayCounts = [];

    /// <summary>What has happened: "shown" and "hidden" if a page appears and disappears, and "loaded NAME" if it is loaded.</summary>
    readonly List<string> pageLog = [];

    readonly UIPagesController pagesController;

    public LoadedPageTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(command =>
            overlayCounts[command.loadingType] = overlayCounts.GetValueOrDefault(command.loadingType) + (command.doShow ? 1 : -1));
        EventManager.Instance.AddListener<OnPageLoad>(loaded => pageLog.Add("loaded " + loaded.page.Object.Name));
        pagesController = new SceneObject("pages").Add<UIPagesController>();
    }

    /// <summary>Adds a page that <see cref="pagesController"/> opens by its name.</summary>
    T AddPage<T>(string name, Action<T>? configure = null) where T : UIBasePage, new()
    {
        var page = new SceneObject(name).Add<T>(newPage =>
        {
            newPage.showOn = [name];
            configure?.Invoke(newPage);
        });
        pagesController.AddPage(page);
        return page;
    }

    void RecordVisibility(UIPage page)
    {
        page.onEnterPage.Add(() => pageLog.Add("shown"));
        page.onExitPage.Add(() => pageLog.Add("hidden"));
    }

    void AssertNoOverlayIsShown() => Assert.All(overlayCounts.Values, static count => Assert.Equal(0, count));

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_page_shows_when_its_loader_is_done_unless_it_was_closed(bool hasFade)
    {
        var page = AddPage<CustomUIPage>("shop", page => page.fadeTransition = hasFade);
        RecordVisibility(page);
        var loader = page.Object.Add<ControlledLoader>();

        // the page must not appear before its data has arrived; only a page with a fade shows an overlay meanwhile
        pagesController.GoToPage("shop");
        StepWorld(60);
        var overlayCount = overlayCounts.GetValueOrDefault(LoadingScreenType.GATE_TRANSITION);
        Assert.Equal(hasFade ? 1 : 0, overlayCount);
        Assert.Empty(pageLog);

        // the data arrives, so the page must appear; then the player goes on to the next page
        loader.Completion.SetResult();
        StepWorld(2);
        pagesController.GoToPage("map");
        Assert.Equal(["shown", "loaded shop", "hidden"], pageLog);

        AssertShopStaysHiddenIfClosedWhileLoading(loader);
    }

    /// <summary>Opens the shop again, and leaves it before its data has arrived. The loading then fails, of which the player must see nothing.</summary>
    void AssertShopStaysHiddenIfClosedWhileLoading(ControlledLoader loader)
    {
        pageLog.Clear();
        loader.Completion = new();
        pagesController.GoToPage("shop");
        pagesController.GoToPage("map");

        loader.Completion.SetException(new InvalidOperationException("no connection"));
        StepWorld(120);
        Assert.Empty(pageLog);
        AssertNoOverlayIsShown();
    }

    [Theory]
    [InlineData(typeof(CustomUIPage))]
    [InlineData(typeof(CustomUIPageAddressable))]
    [InlineData(typeof(UIAddressablePage))]
    public void Page_that_fails_to_load_returns_to_the_previous_page(Type pageType)
    {
        List<OnPageFailed> failures = [];
        EventManager.Instance.AddListener<OnPageFailed>(failures.Add);
        var shop = AddShopWithoutContent(pageType);
        StepWorld();
        pagesController.GoToPage("map");
        pagesController.GoToPage("shop");

        // two types of pages fail because their content doesn't exist; the third one loads data, which must fail instead
        if (pageType == typeof(CustomUIPage))
            shop.Object.Get<ControlledLoader>()!.Completion.SetException(new InvalidOperationException("no connection"));
        StepWorld(120);

        // the player must be on the map again, without any loading overlay
        Assert.Equal("map", pagesController.currentPage);
        Assert.False(shop.isPageEnabled);
        AssertNoOverlayIsShown();

        // the failure must be reported once, and the page never as loaded
        var failure = Assert.Single(failures);
        Assert.False(failure.hasNoPreviousPage);
        Assert.Empty(pageLog);
    }

    /// <summary>Adds a page "shop" of one of three types. Two of them load their content, and the third one loads data instead.</summary>
    UIBasePage AddShopWithoutContent(Type pageType)
    {
        const string missingContent = "no such content";
        if (pageType == typeof(CustomUIPageAddressable))
            return AddPage<CustomUIPageAddressable>("shop", static page => page.assetReference = missingContent);
        if (pageType == typeof(UIAddressablePage))
            return AddPage<UIAddressablePage>("shop", static page => page.assetReference = missingContent);

        var pageWithData = AddPage<CustomUIPage>("shop");
        pageWithData.Object.Add<ControlledLoader>();
        return pageWithData;
    }

    [Fact]
    public void Page_that_fails_while_opening_is_closed_again()
    {
        // without a loading overlay, the page appears at once
        var page = AddPage<CustomUIPage>("shop", static page => page.fadeTransition = false);
        RecordVisibility(page);

        // this callback runs when the page has just appeared
        page.onEnterPage.Add(static () => throw new InvalidOperationException("nothing to sell"));

        pagesController.GoToPage("shop");
        StepWorld(2);
        Assert.False(page.isPageEnabled);
        Assert.Equal(["shown", "hidden"], pageLog);
    }

    [Fact]
    public void Page_content_is_created_on_opening_and_destroyed_a_second_after_closing()
    {
        var college = AddCollegeWithRecordedContent();
        pagesController.GoToPage("college");
        StepWorld(3);
        var firstContent = college.spawnedPage;

        // closed and opened again immediately, the page must wait until its first content is destroyed
        pagesController.GoToPage("map");
        pagesController.GoToPage("college");
        StepWorld(30);
        Assert.Equal(["shown", "loaded content", "hidden"], pageLog);

        // a second after the page was closed, new content must replace the first one
        StepWorld(40);
        Assert.Equal(["shown", "loaded content", "hidden", "shown", "loaded content"], pageLog);
        Assert.True(firstContent!.IsDestroyed);

        // closed for more than a second, the page must keep no content
        pagesController.GoToPage("map");
        StepWorld(70);
        Assert.Null(college.spawnedPage);
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
        Assert.Equal(0, overlayCounts[LoadingScreenType.MINIMAL]);
    }

    /// <summary>Adds a page "college" that creates its content when it opens. <see cref="pageLog"/> records when the content appears and disappears.</summary>
    CustomUIPageAddressable AddCollegeWithRecordedContent()
    {
        World.Assets.RegisterTemplate("college", parent =>
        {
            var content = new SceneObject("content", parent, rect: true);
            RecordVisibility(content.Add<UIPage>());
            return content;
        });
        return AddPage<CustomUIPageAddressable>("college", static page =>
        {
            page.assetReference = "college";
            page.fadeTransition = false;
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Page_in_another_scene_opens_only_if_that_scene_loads(bool isSceneLoaded)
    {
        var page = AddPageThatReplacesScene(oldScene: "Visit", newScene: "Gallery", popupInNewScene: "PAINTINGS");
        var sceneCommands = new List<TriggerSceneBase>();
        EventManager.Instance.AddListener<TriggerLoadScene>(sceneCommands.Add);
        EventManager.Instance.AddListener<TriggerUnloadScene>(sceneCommands.Add);
        EventManager.Instance.AddListener<TriggerOpenPopup>(popup => pageLog.Add(popup.targetPopup));

        // behind a loading overlay, the page must send the commands to load the new scene and to unload the old one
        pagesController.GoToPage("gallery");
        StepWorld(50);
        Assert.Equal(["Gallery", "Visit"], sceneCommands.Select(static command => command.sceneName));
        Assert.Equal(1, overlayCounts[page.loadingScreenType]);

        // the test answers both commands itself, without loading a scene
        foreach (var command in sceneCommands)
            command.TriggerOnCompleteOperation(isSceneLoaded);
        StepWorld(2);

        // the popup must open only if its scene is loaded; it doesn't matter which of the two entries comes first
        string[] expectedLog = isSceneLoaded ? ["loaded gallery", "PAINTINGS"] : [];
        Assert.Equal(expectedLog, pageLog.Order(StringComparer.OrdinalIgnoreCase));

        // the overlay must disappear, and with it the page that has only loaded the scene
        Assert.False(page.isPageEnabled);
        Assert.Equal(0, overlayCounts[page.loadingScreenType]);
    }

    /// <summary>Adds a page "gallery" that shows nothing itself, but loads another scene and opens a popup there.</summary>
    CustomUIPageAnotherScene AddPageThatReplacesScene(string oldScene, string newScene, string popupInNewScene) =>
        AddPage<CustomUIPageAnotherScene>("gallery", page =>
        {
            page.sceneName = newScene;
            page.unloadSceneNames = [oldScene];
            page.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Popup;
            page.targetPage = popupInNewScene;
            page.hasDelay = true;
        });

    [Fact]
    public void Building_page_stays_closed_until_its_building_is_selected_again()
    {
        EventManager.Instance.AddListener<TriggerOpenBuilding>(open => pageLog.Add("select building " + open.playerBuildingId));
        var page = AddCollegePage();

        // the player selects a building in the city, and opens the page of this building
        var city = GameData.City;
        var building = new SceneObject("building").Add<BuildingView>(static view => view.buildingSaveData = new() { playerBuildingId = "7" });
        city.SetSelectedBuilding(building, changeCityStatus: true);
        pagesController.GoToPage("college");
        StepWorld(3);
        Assert.Equal(["loaded college room"], pageLog);
        Assert.False(city.selectedBuildingIsLoading);
        Assert.Equal(CityBuildingStatus.SELECTED_BUILDING, city.CityBuildingStatus);

        // the player goes to the map, and the city deselects the building
        pageLog.Clear();
        pagesController.GoToPage("map");
        city.DeselectBuilding();

        // when the player returns, the page must not open, but ask the city to select the building first
        pagesController.GoToPage("college");
        Assert.Equal(["select building 7"], pageLog);
        Assert.False(page.isPageEnabled);
    }

    /// <summary>Adds a page "college", which shows the inside of the building that is selected in the city.</summary>
    CustomUIPageBuilding AddCollegePage()
    {
        World.Assets.RegisterTemplate("college room", static parent => new SceneObject("college room", parent, rect: true).Add<UIPage>().Object);
        return AddPage<CustomUIPageBuilding>("college", static page =>
        {
            page.assetReference = "college room";
            page.fadeTransition = false;
        });
    }

    /// <summary>Loads until the test completes it.</summary>
    sealed class ControlledLoader : Component, ILoadPage
    {
        public TaskCompletionSource Completion = new();

        public Task Load() => Completion.Task;
    }
}
