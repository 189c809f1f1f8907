namespace Tests.Game.Core.Ui.Scenes;

public sealed class SceneLoadingTests : Engine.WorldTest
{
    const string CityScene = "CityBuildingScene";

    /// <summary>What has happened, such as "Gallery loaded" or "page IN_GALLERY".</summary>
    readonly List<string> receivedEvents = [];

    /// <summary>How many requests to show a loading overlay haven't ended yet.</summary>
    int overlayCount;

    /// <summary>How often the city's scene was built.</summary>
    int cityBuildCount;

    public SceneLoadingTests()
    {
        EventManager.Instance.AddListener<TriggerLoadingUI>(loading => overlayCount += loading.doShow ? 1 : -1);
        RecordEvents();
        RegisterScenes();
        new SceneLoadingFeature().AddTo(World);
    }

    void RecordEvents()
    {
        var events = EventManager.Instance;
        events.AddListener<OnSceneLoaded>(loaded => receivedEvents.Add($"{loaded.sceneName} loaded"));
        events.AddListener<OnSceneUnloaded>(unloaded => receivedEvents.Add($"{unloaded.sceneName} unloaded"));
        events.AddListener<OnReactivatedCityBuilding>(_ => receivedEvents.Add("city shown again"));
        events.AddListener<TriggerClosePopup>(close => receivedEvents.Add(close.closeAllPopups ? "all popups closed" : "popup closed"));
        events.AddListener<TriggerChangeCamera>(change => receivedEvents.Add($"camera {change.cameraType}"));
        events.AddListener<TriggerChangePage>(change => receivedEvents.Add($"page {change.pageState}"));
        events.AddListener<TriggerPlayerDisconnected>(_ => receivedEvents.Add("disconnected"));

        // an event without a listener would cause a warning
        events.AddListener<TriggerChangeSecondaryVirtualCamera>(_ => { });
    }

    /// <summary>Registers a scene for the city, one for the gallery, and one that can't be built.</summary>
    void RegisterScenes()
    {
        World.Scenes.Register(CityScene, _ =>
        {
            cityBuildCount++;
            new SceneObject("town hall").Add<CityBuildingRootTag>();
        });
        World.Scenes.Register("Gallery", _ => new SceneObject("hall"));
        World.Scenes.Register("Broken", _ => throw new InvalidOperationException("on purpose"));
    }

    static void SetFeatureToggle(FeatureToggle feature, bool enabled = true) =>
        GameData.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = feature, enabled = enabled }] };

    /// <summary>Loads a scene, and checks that the loading overlay is shown meanwhile, except for the first scene of the game.</summary>
    TriggerLoadScene LoadScene(string scene, bool isFirst = false, bool changeScenes = false)
    {
        var load = new TriggerLoadScene(scene, LoadSceneMode.Additive, isFirstLoad: isFirst, changeScenes: changeScenes);
        EventManager.Instance.DispatchEvent(load);
        var expectedOverlays = isFirst ? 0 : 1;
        Assert.Equal(expectedOverlays, overlayCount);

        // waits until the scene is loaded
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

    /// <param name="mayHideCity">Whether the feature toggle allows the city to be hidden instead of unloaded.</param>
    /// <param name="demandsUnload">Whether the commands demand that the city is unloaded nevertheless.</param>
    /// <param name="isOnlyHidden">Whether the game must hide the city instead of unloading it.</param>
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, true, false)]
    [InlineData(true, false, true)]
    public void Unloaded_city_scene_is_reused_only_if_the_feature_toggle_allows_it(bool mayHideCity, bool demandsUnload, bool isOnlyHidden)
    {
        SetFeatureToggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, mayHideCity);
        Assert.True(LoadScene(CityScene, isFirst: true).Task.Result);
        Assert.Equal([$"{CityScene} loaded"], receivedEvents);

        // the city must disappear; if it is only hidden, the popups above it must close first
        receivedEvents.Clear();
        UnloadScene(CityScene, changeScenes: demandsUnload);
        Assert.Null(World.Scenes.FindObject("town hall"));
        string[] expectedUnloadEvents = isOnlyHidden ? ["all popups closed", $"{CityScene} unloaded"] : [$"{CityScene} unloaded"];
        Assert.Equal(expectedUnloadEvents, receivedEvents);

        // the city must return; if it was only hidden, it must not be built a second time
        receivedEvents.Clear();
        LoadScene(CityScene, changeScenes: demandsUnload);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        var expectedBuildCount = isOnlyHidden ? 1 : 2;
        Assert.Equal(expectedBuildCount, cityBuildCount);
        string[] expectedLoadEvents = isOnlyHidden ? ["city shown again", "camera CITY", $"{CityScene} loaded"] : [$"{CityScene} loaded"];
        Assert.Equal(expectedLoadEvents, receivedEvents);
    }

    [Fact]
    public void Failed_scene_load_returns_to_the_previous_page_if_there_is_one()
    {
        // there is no previous page yet, so the game must tell the player that the connection is lost
        Assert.False(LoadScene("Broken").Task.Result);
        Assert.Equal(["disconnected"], receivedEvents);

        // the player is in the gallery
        receivedEvents.Clear();
        LoadScene("Gallery");
        GameData.Pages.SetCurrentPage("IN_GALLERY");
        Assert.Equal(["Gallery loaded"], receivedEvents);

        // the player opens a room whose scene doesn't exist, so the page of the gallery must open again
        receivedEvents.Clear();
        GameData.Pages.SetCurrentPage("IN_ROOM");
        Assert.False(LoadScene("Missing").Task.Result);
        Assert.Equal(["page IN_GALLERY"], receivedEvents);
    }

    /// <param name="staysInMemory">True if the unloaded city is only hidden.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Unloaded_city_is_loaded_again_if_the_next_scene_fails_to_load(bool staysInMemory)
    {
        SetFeatureToggle(FeatureToggle.NOT_UNLOAD_CITY_BUILDING, staysInMemory);
        LoadScene(CityScene, isFirst: true);

        // opens a page that unloads the city, and loads a scene that can't be built
        var pageObject = new SceneObject("gallery");
        pageObject.KeepAcrossScenes();
        var page = pageObject.Add<CustomUIPageAnotherScene>(static page =>
        {
            page.sceneName = "Broken";
            page.unloadSceneNames = [CityScene];
        });
        page.SetPageEnableStatus(doEnable: true);
        StepWorld(50);
        Assert.Null(World.Scenes.FindObject("town hall"));

        // the new scene has failed to load, so the city must return, and the page must close
        StepWorld(200);
        Assert.NotNull(World.Scenes.FindObject("town hall"));
        Assert.False(page.isPageEnabled);
        Assert.Equal(0, overlayCount);
    }

    [Fact]
    public void Loading_bar_shows_the_combined_progress_of_several_loads()
    {
        // without this feature, the progress of scenes isn't recorded
        SetFeatureToggle(FeatureToggle.SCENE_LOADING_INFO);
        var view = SceneLoadingInfoView.Build(parent: null);

        // the city is half loaded
        var city = GameData.Get<RuntimeCityReferencesScriptable>();
        city.Data.SetCityLoadingProgress(0.5f);
        var cityProgress = new CityBuildingLoadingInfo(city);

        // the gallery is completely loaded
        LoadScene("Gallery");
        var galleryProgress = new LoadingInfoScene("Gallery", GameData.Get<RuntimeSceneLoadingScriptable>());

        // the bar must show the average of both
        view.ShowProgress([galleryProgress, cityProgress]);
        StepWorld(2);
        Assert.Equal("75%", view.progressBarText.Content);
        Assert.True(view.groupTransition.hasEntered);

        // when the city is loaded, too, the bar must become full, and disappear
        city.Data.SetCityIsLoaded(true);
        StepWorld(200);
        Assert.Equal(1, view.progressBar.currentValue);
        Assert.False(view.groupTransition.hasEntered);
    }

    [Fact]
    public void Loading_an_auction_scene_again_keeps_only_the_newest_copy()
    {
        const string auctionId = "barn";
        World.Scenes.Register("Assets/Auctions/barn", _ => new SceneObject("barn"));
        var firstCopy = SceneLoader.CreateAuctionScene(auctionId);
        StepWorld(5);

        // the scene is requested again while its first copy is being unloaded
        var firstUnload = SceneLoader.UnloadScene(auctionId);
        var secondCopy = SceneLoader.CreateAuctionScene(auctionId);
        StepWorld(10);
        Assert.True(firstUnload.IsCompletedSuccessfully);
        Assert.False(firstCopy.Result!.IsLoaded);
        Assert.True(secondCopy.Result!.IsLoaded);

        // the scene is requested again without a command to unload it, so the second copy must be unloaded by itself
        var thirdCopy = SceneLoader.CreateAuctionScene(auctionId);
        StepWorld(10);
        Assert.Equal([thirdCopy.Result!], World.Scenes.Loaded);

        // each new copy waits until the previous one is unloaded, so this command can only unload the third copy
        var fourthCopy = SceneLoader.CreateAuctionScene(auctionId);
        SceneLoader.UnloadScene(auctionId).Forget();
        StepWorld(10);
        Assert.Equal([fourthCopy.Result!], World.Scenes.Loaded);

        // the same command now unloads the fourth copy, so none is left
        SceneLoader.UnloadScene(auctionId).Forget();
        StepWorld(5);
        Assert.Empty(World.Scenes.Loaded);
        Assert.False(SceneLoader.ShouldUnloadThroughHere(auctionId));
    }
}
