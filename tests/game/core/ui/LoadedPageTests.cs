using static Vantor.UI.UILoadingScreen;

namespace Tests.Game.Core.Ui;

/// <summary>Tests pages that must load data before they can open.</summary>
public sealed class LoadedPageTests : WorldTest
{
    sealed class Loader : Component, ILoadPage
    {
        public TaskCompletionSource Done = new();

        public Task Load() => Done.Task;
    }

    readonly Dictionary<LoadingScreenType, int> overlays = [];
    readonly List<string> log = [];
    readonly UIPagesController pages;

    public LoadedPageTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(command =>
            overlays[command.loadingType] = overlays.GetValueOrDefault(command.loadingType) + (command.doShow ? 1 : -1));
        EventManager.Instance.AddListener<OnPageLoad>(loaded => log.Add("loaded " + loaded.page.Object.Name));
        pages = new SceneObject("pages").Add<UIPagesController>();
    }

    T Page<T>(string name, Action<T>? configure = null) where T : UIBasePage, new()
    {
        var page = new SceneObject(name).Add<T>(page =>
        {
            page.showOn = [name];
            configure?.Invoke(page);
        });
        pages.AddPage(page);
        return page;
    }

    void Note(UIPage page)
    {
        page.onEnterPage.Add(() => log.Add("in"));
        page.onExitPage.Add(() => log.Add("out"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_page_shows_when_its_loader_is_done_unless_it_was_closed(bool hasFade)
    {
        var page = Page<CustomUIPage>("shop", page => page.fadeTransition = hasFade);
        Note(page);
        var loader = page.Object.Add<Loader>();
        pages.GoToPage("shop");
        Step(60);
        Assert.Equal(hasFade ? 1 : 0, overlays.GetValueOrDefault(LoadingScreenType.GATE_TRANSITION));
        Assert.Empty(log);
        loader.Done.SetResult();
        Step(2);
        pages.GoToPage("map");
        Assert.Equal(["in", "loaded shop", "out"], log);

        (loader.Done, var late) = (new(), loader.Done);
        pages.GoToPage("shop");
        pages.GoToPage("map");
        loader.Done.SetException(new InvalidOperationException("no connection"));
        Step(120);
        Assert.Equal(3, log.Count);
        Assert.All(overlays.Values, static count => Assert.Equal(0, count));
    }

    [Theory]
    [InlineData(typeof(CustomUIPage))]
    [InlineData(typeof(CustomUIPageAddressable))]
    [InlineData(typeof(UIAddressablePage))]
    public void A_page_that_can_not_load_leads_back_to_the_one_before_and_may_be_tried_again(Type pageType)
    {
        EventManager.Instance.AddListener<OnPageFailed>(failed => log.Add($"lost {failed.isLost}"));
        var loader = new Loader();
        UIBasePage page = pageType == typeof(CustomUIPage) ? Page<CustomUIPage>("shop", page => loader = page.Object.Add<Loader>())
            : pageType == typeof(UIAddressablePage) ? Page<UIAddressablePage>("shop", static page => page.assetReference = "nothing")
            : Page<CustomUIPageAddressable>("shop", static page => page.assetReference = "nothing");
        Step();
        pages.GoToPage("map");
        pages.GoToPage("shop");
        loader.Done.SetException(new InvalidOperationException("no connection"));
        Step(120);
        Assert.Equal("map", pages.currentPage);
        Assert.Equal(["lost False"], log);
        Assert.False(page.isPageEnabled);
        Assert.All(overlays.Values, static count => Assert.Equal(0, count));
    }

    [Fact]
    public void A_page_that_fails_as_it_enters_does_not_stay_on_the_screen()
    {
        var page = Page<CustomUIPage>("shop", static page => page.fadeTransition = false);
        Note(page);
        page.onEnterPage.Add(static () => throw new InvalidOperationException("nothing to sell"));
        pages.GoToPage("shop");
        Step(2);
        Assert.Equal((false, "in out"), (page.isPageEnabled, string.Join(' ', log)));
    }

    [Fact]
    public void Content_comes_with_the_page_and_goes_a_second_after_it()
    {
        World.Assets.RegisterTemplate("college", parent =>
        {
            var content = new SceneObject("content", parent, rect: true);
            Note(content.Add<UIPage>());
            return content;
        });
        var page = Page<CustomUIPageAddressable>("college", static page => (page.assetReference, page.fadeTransition) = ("college", false));
        pages.GoToPage("college");
        Step(3);
        var first = page.spawnedPage;
        pages.GoToPage("map");
        pages.GoToPage("college");
        Step(30);
        Assert.Equal(["in", "loaded content", "out"], log);
        Step(40);
        Assert.Equal(["in", "loaded content", "out", "in", "loaded content"], log);
        Assert.True(first!.IsDestroyed);
        pages.GoToPage("map");
        Step(70);
        Assert.Equal((null, 0), (page.spawnedPage, World.Assets.UnreleasedCount));
        Assert.Equal(0, overlays[LoadingScreenType.MINIMAL]);
    }

    [Theory]
    [InlineData(true, "loaded gallery,PAINTINGS")]
    [InlineData(false, "")]
    public void A_page_in_another_scene_is_announced_when_that_scene_stands(bool isSceneLoaded, string expected)
    {
        var commands = new List<TriggerSceneBase>();
        EventManager.Instance.AddListener<TriggerLoadScene>(commands.Add);
        EventManager.Instance.AddListener<TriggerUnloadScene>(commands.Add);
        EventManager.Instance.AddListener<TriggerOpenPopup>(popup => log.Add(popup.targetPopup));
        var page = Page<CustomUIPageAnotherScene>("gallery", static page =>
            (page.typeOpenPage, page.targetPage, page.sceneName, page.unloadSceneNames, page.hasDelay) =
                (CustomUIPageAnotherScene.TypeOpenPage.Popup, "PAINTINGS", "Gallery", ["Visit"], true));
        pages.GoToPage("gallery");
        Step(50);
        Assert.Equal(["Gallery", "Visit"], commands.Select(static command => command.sceneName));
        Assert.Equal(1, overlays[page.loadingScreenType]);
        commands.ForEach(command => command.TriggerOnCompleteOperation(isSceneLoaded));
        Step(2);
        Assert.Equal(expected.Split(',', StringSplitOptions.RemoveEmptyEntries), log.Order(StringComparer.OrdinalIgnoreCase));
        Assert.Equal((false, 0), (page.isPageEnabled, overlays[page.loadingScreenType]));
    }

    [Fact]
    public void A_building_that_is_no_longer_selected_is_selected_again_before_its_page_opens()
    {
        World.Assets.RegisterTemplate("inside", static parent => new SceneObject("inside", parent, rect: true).Add<UIPage>().Object);
        EventManager.Instance.AddListener<TriggerOpenBuilding>(open => log.Add("select " + open.playerBuildingId));
        var city = DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
        var page = Page<CustomUIPageBuilding>("college", static page => (page.assetReference, page.fadeTransition) = ("inside", false));
        city.SetSelectedBuilding(new SceneObject("building").Add<BuildingView>(static view => view.buildingSaveData = new() { playerBuildingId = "7" }),
            changeCityStatus: true);
        pages.GoToPage("college");
        Step(3);
        Assert.Equal((false, CityBuildingStatus.SELECTED_BUILDING), (city.selectedBuildingIsLoading, city.CityBuildingStatus));
        pages.GoToPage("map");
        city.ResetSelectedBuilding(null, editCityStatus: true);
        pages.GoToPage("college");
        Assert.Equal(["loaded inside", "select 7"], log);
        Assert.False(page.isPageEnabled);
    }
}
