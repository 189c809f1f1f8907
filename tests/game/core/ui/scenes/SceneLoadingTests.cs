namespace Tests.Game.Core.Ui.Scenes;

public sealed class SceneLoadingTests : Engine.WorldTest
{
    const string City = "CityBuildingScene";

    readonly List<string> facts = [];
    int overlays, built;

    public SceneLoadingTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => overlays += loading.doShow ? 1 : -1);
        EventManager.Instance.AddListener<OnSceneLoaded>(loaded => facts.Add("+" + loaded.sceneName));
        EventManager.Instance.AddListener<OnSceneUnloaded>(unloaded => facts.Add("-" + unloaded.sceneName));
        EventManager.Instance.AddListener<OnReactivatedCityBuilding>(_ => facts.Add("again"));
        EventManager.Instance.AddListener<TriggerClosePopup>(close => facts.Add($"popups {close.closeAllPopups}"));
        EventManager.Instance.AddListener<TriggerChangeCamera>(change => facts.Add(change.cameraType.ToString()));
        EventManager.Instance.AddListener<TriggerChangeSecondaryVirtualCamera>(_ => { });
        EventManager.Instance.AddListener<TriggerChangePage>(change => facts.Add(change.pageState));
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(_ => facts.Add("disconnected"));
        World.Scenes.Register(City, _ =>
        {
            built++;
            new SceneObject("town hall").Add<CityBuildingRootTag>();
        });
        World.Scenes.Register("Gallery", _ => new SceneObject("hall"));
        World.Scenes.Register("Broken", _ => throw new InvalidOperationException("on purpose"));
        new SceneLoadingFeature().AddTo(World);
    }

    static void Toggle(FeatureToggle feature, bool enabled = true) =>
        DataContainers.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = feature, enabled = enabled }] };

    TriggerLoadScene Load(string scene, bool isFirst = false, bool changeScenes = false)
    {
        var load = new TriggerLoadScene(scene, LoadSceneMode.Additive, isFirst, changeScenes: changeScenes);
        EventManager.Instance.DispatchEvent(load);
        Assert.Equal(isFirst ? 0 : 1, overlays);
        Step(120);
        Assert.Equal(0, overlays);
        return load;
    }

    void Unload(string scene, bool changeScenes = false)
    {
        EventManager.Instance.DispatchEvent(new TriggerUnloadScene(scene, changeScenes: changeScenes));
        Step(120);
        Assert.Equal(0, overlays);
    }

    [Theory]
    [InlineData(false, false, 2, "+City -City +City")]
    [InlineData(true, true, 2, "+City -City +City")]
    [InlineData(true, false, 1, "+City popups True -City again CITY +City")]
    public void The_city_is_kept_only_when_it_may_be(bool keepsCity, bool changeScenes, int expectedBuilds, string expectedEvents)
    {
        Toggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, keepsCity);
        Assert.True(Load(City, isFirst: true).Task.Result);
        Unload(City, changeScenes);
        Assert.Null(World.Scenes.FindObject("town hall"));
        Load(City, changeScenes: changeScenes);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        Assert.Equal((expectedBuilds, expectedEvents), (built, string.Join(' ', facts).Replace("BuildingScene", "")));
    }

    [Fact]
    public void A_scene_that_fails_leads_back_or_offers_to_start_again()
    {
        Assert.False(Load("Broken").Task.Result);
        Load("Gallery");
        var pages = DataContainers.Get<RuntimePagesScriptable>().Data;
        pages.SetCurrentPage("IN_GALLERY");
        pages.SetCurrentPage("IN_ROOM");
        Assert.False(Load("Missing").Task.Result);
        Assert.Equal(["disconnected", "+Gallery", "IN_GALLERY"], facts);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Where_the_next_scene_fails_the_one_that_has_gone_comes_back(bool keepsCity)
    {
        Toggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, keepsCity);
        Load(City, isFirst: true);
        var page = new SceneObject("gallery");
        page.KeepAcrossScenes();
        var gallery = page.Add<CustomUIPageAnotherScene>(static page => (page.sceneName, page.unloadSceneNames) = ("Broken", [City]));
        gallery.SetPageEnableStatus(true);
        Step(50);
        Assert.Null(World.Scenes.FindObject("town hall"));
        Step(200);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        Assert.Equal((0, false), (overlays, gallery.isPageEnabled));
    }

    [Fact]
    public void The_progress_of_several_loads_is_one_bar()
    {
        Toggle(FeatureToggle.SCENE_LOADING_INFO);
        var view = SceneLoadingInfoView.Build(null);
        var city = DataContainers.Get<RuntimeCityReferencesScriptable>();
        city.Data.SetCityLoadingProgress(0.5f);
        Load("Gallery");
        view.Fill([new LoadingInfoScene("Gallery", DataContainers.Get<RuntimeSceneLoadingScriptable>()), new CityBuildingLoadingInfo(city)]);
        Step(2);
        Assert.Equal(("75%", true), (view.progressBarText.Content, view.groupTransition.hasEntered));
        city.Data.SetCityIsLoaded(true);
        Step(200);
        Assert.Equal((1, false), (view.progressBar.currentValue, view.groupTransition.hasEntered));
    }

    [Fact]
    public void Of_an_auction_only_the_newest_copy_stands()
    {
        World.Scenes.Register("Assets/Auctions/barn", _ => new SceneObject("barn"));
        var first = SceneLoader.CreateAuctionScene("barn");
        Step(5);
        var late = SceneLoader.UnloadScene("barn");
        var second = SceneLoader.CreateAuctionScene("barn");
        Step(10);
        Assert.True(late.IsCompletedSuccessfully);
        Assert.Equal((false, true), (first.Result!.IsLoaded, second.Result!.IsLoaded));
        var third = SceneLoader.CreateAuctionScene("barn");
        Step(10);
        Assert.Equal([third.Result!], World.Scenes.Loaded);
        var fourth = SceneLoader.CreateAuctionScene("barn");
        SceneLoader.UnloadScene("barn").Forget();
        Step(10);
        Assert.Equal([fourth.Result!], World.Scenes.Loaded);
        SceneLoader.UnloadScene("barn").Forget();
        Step(5);
        Assert.Equal((0, false), (World.Scenes.Loaded.Count, SceneLoader.ShouldUnloadThroughHere("barn")));
    }
}
