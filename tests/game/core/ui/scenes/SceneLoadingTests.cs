namespace Tests.Game.Core.Ui.Scenes;

public sealed class SceneLoadingTests : Engine.WorldTest
{
    const string CityScene = "CityBuildingScene";

    readonly List<string> receivedEvents = [];

    /// <summary>How many requests to show a loading overlay haven't ended yet.</summary>
    int overlayCount;

    /// <summary>How often the city's scene was built.</summary>
    int cityBuildCount;

    public SceneLoadingTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => overlayCount += loading.doShow ? 1 : -1);
        EventManager.Instance.AddListener<OnSceneLoaded>(loaded => receivedEvents.Add("+" + loaded.sceneName));
        EventManager.Instance.AddListener<OnSceneUnloaded>(unloaded => receivedEvents.Add("-" + unloaded.sceneName));
        EventManager.Instance.AddListener<OnReactivatedCityBuilding>(_ => receivedEvents.Add("again"));
        EventManager.Instance.AddListener<TriggerClosePopup>(close => receivedEvents.Add($"popups {close.closeAllPopups}"));
        EventManager.Instance.AddListener<TriggerChangeCamera>(change => receivedEvents.Add(change.cameraType.ToString()));
        EventManager.Instance.AddListener<TriggerChangeSecondaryVirtualCamera>(_ => { }); // an event without a listener would cause a warning
        EventManager.Instance.AddListener<TriggerChangePage>(change => receivedEvents.Add(change.pageState));
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(_ => receivedEvents.Add("disconnected"));
        World.Scenes.Register(CityScene, _ =>
        {
            cityBuildCount++;
            new SceneObject("town hall").Add<CityBuildingRootTag>();
        });
        World.Scenes.Register("Gallery", _ => new SceneObject("hall"));
        World.Scenes.Register("Broken", _ => throw new InvalidOperationException("on purpose"));
        new SceneLoadingFeature().AddTo(World);
    }

    static void SetFeatureToggle(FeatureToggle feature, bool enabled = true) =>
        GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = feature, enabled = enabled }] };

    /// <summary>Loads a scene, and checks that the loading overlay is shown meanwhile, except for the first scene of the game.</summary>
    TriggerLoadScene LoadScene(string scene, bool isFirst = false, bool changeScenes = false)
    {
        var load = new TriggerLoadScene(scene, LoadSceneMode.Additive, isFirstLoad: isFirst, changeScenes: changeScenes);
        EventManager.Instance.DispatchEvent(load);
        Assert.Equal(isFirst ? 0 : 1, overlayCount);
        StepWorld(120);
        Assert.Equal(0, overlayCount);
        return load;
    }

    void UnloadScene(string scene, bool changeScenes = false)
    {
        EventManager.Instance.DispatchEvent(new TriggerUnloadScene(scene, changeScenes: changeScenes));
        StepWorld(120);
        Assert.Equal(0, overlayCount);
    }

    /// <param name="keepsCity">Whether the feature toggle allows the city to stay in memory.</param>
    /// <param name="changeScenes">True if the commands demand that the city is unloaded.</param>
    /// <param name="expectedEvents">
    /// "+City" and "-City" if the city was loaded and unloaded. If it stays in memory, all popups close before it is hidden.
    /// Later it is shown "again", with its camera.
    /// </param>
    [Theory]
    [InlineData(false, false, 2, "+City -City +City")]
    [InlineData(true, true, 2, "+City -City +City")]
    [InlineData(true, false, 1, "+City popups True -City again CITY +City")]
    public void Unloaded_city_scene_is_reused_only_if_the_feature_toggle_allows_it(bool keepsCity, bool changeScenes, int expectedBuilds, string expectedEvents)
    {
        SetFeatureToggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, keepsCity);
        Assert.True(LoadScene(CityScene, isFirst: true).Task.Result);

        // the city must disappear in any case
        UnloadScene(CityScene, changeScenes);
        Assert.Null(World.Scenes.FindObject("town hall"));

        // the city must return in any case, but it is only built again if it hasn't stayed in memory
        LoadScene(CityScene, changeScenes: changeScenes);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        Assert.Equal(expectedBuilds, cityBuildCount);
        Assert.Equal(expectedEvents, string.Join(' ', receivedEvents).Replace("BuildingScene", ""));
    }

    [Fact]
    public void Failed_scene_load_returns_to_the_previous_page_if_there_is_one()
    {
        // without a previous page, the player sees an error
        Assert.False(LoadScene("Broken").Task.Result);

        // the player opens the room from the gallery, so the gallery must open again
        LoadScene("Gallery");
        var pages = GameData.Pages;
        pages.SetCurrentPage("IN_GALLERY");
        pages.SetCurrentPage("IN_ROOM");
        Assert.False(LoadScene("Missing").Task.Result);
        Assert.Equal(["disconnected", "+Gallery", "IN_GALLERY"], receivedEvents);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Unloaded_city_is_loaded_again_if_the_next_scene_fails_to_load(bool keepsCity)
    {
        SetFeatureToggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, keepsCity);
        LoadScene(CityScene, isFirst: true);

        // this page unloads the city, and loads a scene that can't be built
        var pageObject = new SceneObject("gallery");
        pageObject.KeepAcrossScenes();
        var gallery = pageObject.Add<CustomUIPageAnotherScene>(static page =>
        {
            page.sceneName = "Broken";
            page.unloadSceneNames = [CityScene];
        });
        gallery.SetPageEnableStatus(true);
        StepWorld(50);
        Assert.Null(World.Scenes.FindObject("town hall"));

        // the city must return, and the page must close
        StepWorld(200);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        Assert.Equal(0, overlayCount);
        Assert.False(gallery.isPageEnabled);
    }

    [Fact]
    public void Loading_bar_shows_the_combined_progress_of_several_loads()
    {
        SetFeatureToggle(FeatureToggle.SCENE_LOADING_INFO);
        var view = SceneLoadingInfoView.Build(parent: null);
        var city = GameData.Get<RuntimeCityReferencesScriptable>();
        city.Data.SetCityLoadingProgress(0.5f);
        LoadScene("Gallery");
        view.ShowProgress([new LoadingInfoScene("Gallery", GameData.Get<RuntimeSceneLoadingScriptable>()), new CityBuildingLoadingInfo(city)]);
        StepWorld(2);

        // each of the two fills half of the bar; the gallery is complete, and the city is half loaded
        Assert.Equal("75%", view.progressBarText.Content);
        Assert.True(view.groupTransition.hasEntered);

        // when the city is loaded too, the bar is full and disappears
        city.Data.SetCityIsLoaded(true);
        StepWorld(200);
        Assert.Equal(1, view.progressBar.currentValue);
        Assert.False(view.groupTransition.hasEntered);
    }

    [Fact]
    public void Loading_an_auction_scene_again_keeps_only_the_newest_copy()
    {
        World.Scenes.Register("Assets/Auctions/barn", _ => new SceneObject("barn"));
        var first = SceneLoader.CreateAuctionScene("barn");
        StepWorld(5);

        // the scene is requested again while its first copy is still being unloaded
        var firstUnload = SceneLoader.UnloadScene("barn");
        var second = SceneLoader.CreateAuctionScene("barn");
        StepWorld(10);
        Assert.True(firstUnload.IsCompletedSuccessfully);
        Assert.False(first.Result!.IsLoaded);
        Assert.True(second.Result!.IsLoaded);

        // the scene is requested again without being unloaded first
        var third = SceneLoader.CreateAuctionScene("barn");
        StepWorld(10);
        Assert.Equal([third.Result!], World.Scenes.Loaded);

        // the command to unload the scene only concerns the third copy, because the fourth isn't loading yet
        var fourth = SceneLoader.CreateAuctionScene("barn");
        SceneLoader.UnloadScene("barn").Forget();
        StepWorld(10);
        Assert.Equal([fourth.Result!], World.Scenes.Loaded);

        // now the last copy is unloaded
        SceneLoader.UnloadScene("barn").Forget();
        StepWorld(5);
        Assert.Empty(World.Scenes.Loaded);
        Assert.False(SceneLoader.ShouldUnloadThroughHere("barn"));
    }
}
