using static Vantor.UI.UILoadingScreen;

namespace Vantor.SceneLoading;

/// <summary>Loads and unloads scenes behind a loading screen. The city can stay in memory while another scene is active.</summary>
public class SceneLoadingController : Component
{
    const float DELAY_SECONDS = 0.5f;

    /// <summary>Seconds that the game waits before it hides the city, so that open popups can close first.</summary>
    const float PopupCloseSeconds = 0.2f;

    /// <summary>Seconds between the loading of a scene and the event that reports the scene as ready.</summary>
    const float SceneSettleSeconds = 1;

    /// <summary>Seconds for which the loading screen stays after a scene was reported as ready, so that the scene can be drawn first.</summary>
    const float FirstFrameSeconds = 0.1f;

    const string CitySceneName = "CityBuildingScene", AssemblyName = "Assembly";

    public AddressableScriptableReference<RuntimeSceneLoadingScriptable> sceneLoadingScriptable = new();
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> cityReferences = new();

    /// <summary>The view that shows the progress of loading. null until it is needed for the first time.</summary>
    public SceneLoadingInfoView? sceneLoadingInfoView;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        sceneLoadingScriptable.Value.ResetScriptable();
        listeners.Add<TriggerLoadScene>(LoadScene).Add<TriggerUnloadScene>(UnloadScene);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public static bool IsSceneLoaded(string sceneName) => World.Current.Scenes.Find(sceneName) is not null;

    public List<SceneLoadingInfoBase> CreateSceneLoadingInfo(string sceneName) => [new LoadingInfoScene(sceneName, sceneLoadingScriptable.Value)];

    static bool ShouldKeepCity(TriggerSceneBase e) =>
        e is { sceneName: CitySceneName, changeScenes: false } && HelperCore.IsFeatureEnabled(FeatureToggle.NOT_UNLOAD_CITY_BUILDING);

    // --- loading

    public void LoadScene(TriggerLoadScene e) => Load(e).Forget();

    async Task Load(TriggerLoadScene e)
    {
        if (!e.isFirstLoad)
            HelperCore.StartLoading(e.loadingScreenType);
        try
        {
            await Wait.Seconds(DELAY_SECONDS);
            // cancels the load if the game has started a reset in the meantime
            if (IsDestroyed || !e.isFirstLoad && e.sceneName != GameSceneNames.GameRestart && World.Scenes.Find(GameSceneNames.GameRestart) is not null)
                return;

            var isReactivated = ShouldKeepCity(e) && SetCityActive(true);
            if (isReactivated)
                Send(new OnReactivatedCityBuilding());
            else if (!await LoadNewScene(e))
            {
                RecoverFromFailedLoad(e);
                return;
            }

            await HelperCore.WaitAtLeastOneFrame();
            if (World.Scenes.Find(e.sceneName) is { } scene)
                World.Scenes.Active = scene;
            else
                VtrLogger.LogException($"The scene {e.sceneName} is not valid! Why?");
            await Wait.Seconds(SceneSettleSeconds);
            if (IsDestroyed)
                return;

            if (isReactivated)
                ShowCityAgain();
            e.TriggerOnCompleteOperation();
            Send(new OnSceneLoaded(e.sceneName, e.isFirstLoad));
            await Wait.Seconds(FirstFrameSeconds);
        }
        finally
        {
            // reports the end of loading even after an error, so that no other code waits for ever
            e.TriggerOnCompleteOperation(false);
            // keeps the loading screen during the start of the game, because other code hides it later
            if (!e.isFirstLoad && !IsDestroyed)
                HelperCore.FinishLoading(e.loadingScreenType);
        }
    }

    async Task<bool> LoadNewScene(TriggerLoadScene e)
    {
        var operation = World.Scenes.Load(e.sceneName, e.loadSceneMode == LoadSceneMode.Additive);
        if (HelperCore.IsFeatureEnabled(FeatureToggle.SCENE_LOADING_INFO))
        {
            sceneLoadingScriptable.Value.Data.AddSceneOperation(operation);
            sceneLoadingInfoView = sceneLoadingInfoView.NullIfDestroyed() ?? World.Scenes.Find<SceneLoadingInfoView>(withInactive: true);
            if (e.enableLoadingView)
                sceneLoadingInfoView?.ShowProgress(CreateSceneLoadingInfo(e.sceneName));
        }

        return await operation.Task is not null;
    }

    /// <summary>After a failed load, returns to the previous page. If there is none, shows an error that lets the player restart the game.</summary>
    void RecoverFromFailedLoad(TriggerLoadScene e)
    {
        var lastPage = GameData.Pages.previousPage;
        if (World.Scenes.Loaded.Count > 0 && lastPage != "" && !e.isFirstLoad)
            Send(new TriggerChangePage(lastPage));
        else
            Send(new TriggerPlayerDisconnected(0, $"The scene {e.sceneName} can't be loaded"));
    }

    /// <summary>Shows or hides all root objects of the city. Returns false if the city isn't loaded.</summary>
    bool SetCityActive(bool isShown)
    {
        var roots = World.Scenes.FindAll<CityBuildingRootTag>(withInactive: true);
        foreach (var root in roots)
            root.Object.SetActive(isShown);
        return roots.Count > 0;
    }

    void ShowCityAgain()
    {
        cityReferences.Value.Data.DeselectBuilding();
        HelperCore.ReturnToMainCamera();
        Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.NONE));
    }

    // --- unloading

    public void UnloadScene(TriggerUnloadScene e) => Unload(e).Forget();

    async Task Unload(TriggerUnloadScene e)
    {
        HelperCore.StartLoading(e.loadingScreenType);
        try
        {
            await Wait.Seconds(DELAY_SECONDS);
            if (ShouldKeepCity(e))
            {
                Send(new TriggerClosePopup(closeAllPopups: true));
                await Wait.Seconds(PopupCloseSeconds);
                SetCityActive(false);
            }
            else
            {
                await World.Scenes.Unload(e.sceneName);
                sceneLoadingScriptable.Value.Data.RemoveSceneOperation(e.sceneName);
            }

            // frees the memory of the vehicle assembly immediately, because this scene has the largest models
            if (e.sceneName.Contains(AssemblyName))
                GC.Collect();
            e.TriggerOnCompleteOperation();
        }
        finally
        {
            e.TriggerOnCompleteOperation(false);
            HelperCore.FinishLoading(e.loadingScreenType);
        }

        Send(new OnSceneUnloaded(e.sceneName));
    }
}
