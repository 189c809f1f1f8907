using static Vantor.UI.UILoadingScreen;

namespace Vantor.SceneLoading;

/// <summary>Loads and unloads scenes behind a loading screen. The city can stay in memory while another scene is active.</summary>
public class SceneLoadingController : Component
{
    /// <summary>Seconds between the start of the loading screen and the loading or unloading of the scene.</summary>
    const float DELAY_SECONDS = 0.5f;

    /// <summary>Seconds that the game waits before it hides the city, so that open popups can close first.</summary>
    const float PopupCloseSeconds = 0.2f;

    /// <summary>Seconds between the loading of the first scene and the event that reports it as ready. The progress bar fills up meanwhile.</summary>
    const float FirstSceneSettleSeconds = 1;

    /// <summary>The same for all other scenes. The loading screen stays closed for a moment, so that it doesn't seem to flicker.</summary>
    const float SceneSettleSeconds = 0.3f;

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

    /// <summary>Returns whether the city stays in memory, so that it is only hidden and shown again.</summary>
    static bool ShouldKeepCity(TriggerSceneBase command) =>
        command is { sceneName: CitySceneName, changeScenes: false } && HelperCore.IsFeatureEnabled(FeatureToggle.NOT_UNLOAD_CITY_BUILDING);

    /// <summary>Tells waiting code that a scene couldn't be loaded or unloaded. Has no effect if the success has already been reported.</summary>
    static void ReportFailureUnlessCompleted(TriggerSceneBase command) => command.TriggerOnCompleteOperation(succeeded: false);

    // --- loading

    public void LoadScene(TriggerLoadScene command) => Load(command).Forget();

    /// <summary>Loads a scene behind a loading screen, or shows the city again if it has stayed in memory.</summary>
    async Task Load(TriggerLoadScene command)
    {
        if (!command.isFirstLoad)
            HelperCore.StartLoading(command.loadingScreenType);
        try
        {
            await LoadOrShowCityAgain(command);
        }
        finally
        {
            ReportFailureUnlessCompleted(command);

            // keeps the loading screen during the start of the game, because other code hides it later
            if (!command.isFirstLoad && !IsDestroyed)
                HelperCore.FinishLoading(command.loadingScreenType);
        }
    }

    async Task LoadOrShowCityAgain(TriggerLoadScene command)
    {
        await WaitUntilScreenIsCovered(command);
        if (IsDestroyed || IsCancelledByReset(command))
            return;

        // SetCityActive returns false if the city hasn't stayed in memory
        var isReactivated = ShouldKeepCity(command) && SetCityActive(true);
        if (isReactivated)
            Send(new OnReactivatedCityBuilding());
        else
        {
            var isLoaded = await LoadNewScene(command);
            if (!isLoaded)
            {
                RecoverFromFailedLoad(command);
                return;
            }
        }

        await HelperCore.WaitAtLeastOneFrame();
        MakeSceneActive(command.sceneName);
        await Wait.Seconds(command.isFirstLoad ? FirstSceneSettleSeconds : SceneSettleSeconds);
        if (IsDestroyed)
            return;

        if (isReactivated)
            ShowCityAgain();
        command.TriggerOnCompleteOperation(succeeded: true);
        Send(new OnSceneLoaded(command.sceneName, command.isFirstLoad));
        await Wait.Seconds(FirstFrameSeconds);

        // the camera may still be on its way from the building that the player has left
        if (command.sceneName == GameSceneNames.City && World.IsRunning)
            World.Cameras.EndBlend();
    }

    /// <summary>
    /// Gives the loading screen time to cover the screen. The door in front of a room may already be closed, and then this doesn't wait. Behind other loading
    /// screens, auctions and the start of the game need the whole time to end their own work.
    /// </summary>
    Task WaitUntilScreenIsCovered(TriggerSceneBase command)
    {
        var secondsLeft = DELAY_SECONDS;
        var isDoor = command.loadingScreenType == LoadingScreenType.GATE_TRANSITION;
        if (isDoor && World.Scenes.Find<UILoadingScreen>() is { } loadingScreen)
            secondsLeft -= loadingScreen.GetSecondsShown(command.loadingScreenType);
        return secondsLeft > 0 ? Wait.Seconds(secondsLeft) : Task.CompletedTask;
    }

    /// <summary>Returns whether the game is being restarted, and the scene doesn't belong to the restart.</summary>
    bool IsCancelledByReset(TriggerLoadScene command)
    {
        var belongsToReset = command.isFirstLoad || command.sceneName == GameSceneNames.GameRestart;
        return !belongsToReset && World.Scenes.Find(GameSceneNames.GameRestart) is not null;
    }

    /// <summary>Loads a scene and returns whether this was successful.</summary>
    async Task<bool> LoadNewScene(TriggerLoadScene command)
    {
        var keepsOtherScenes = command.loadSceneMode == LoadSceneMode.Additive;
        var operation = World.Scenes.Load(command.sceneName, keepsOtherScenes);
        if (HelperCore.IsFeatureEnabled(FeatureToggle.SCENE_LOADING_INFO))
            ShowProgress(operation, command);

        var scene = await operation.Task;
        return scene is not null;
    }

    /// <summary>Lets other code read the progress of loading, and shows it on the screen if the command asks for that.</summary>
    void ShowProgress(SceneLoadOperation operation, TriggerLoadScene command)
    {
        sceneLoadingScriptable.Value.Data.AddSceneOperation(operation);
        sceneLoadingInfoView = sceneLoadingInfoView.NullIfDestroyed() ?? World.Scenes.Find<SceneLoadingInfoView>(withInactive: true);
        if (command.enableLoadingView)
            sceneLoadingInfoView?.ShowProgress(CreateSceneLoadingInfo(command.sceneName));
    }

    void MakeSceneActive(string sceneName)
    {
        if (World.Scenes.Find(sceneName) is { } scene)
            World.Scenes.Active = scene;
        else
            VtrLogger.LogException($"The scene {sceneName} is not valid! Why?");
    }

    /// <summary>Returns to the page from which the player came. If there is none, shows an error that lets the player restart the game.</summary>
    void RecoverFromFailedLoad(TriggerLoadScene command)
    {
        var previousPage = GameData.Pages.previousPage;
        var canReturn = World.Scenes.Loaded.Count > 0 && previousPage != "" && !command.isFirstLoad;
        if (canReturn)
            Send(new TriggerChangePage(previousPage));
        else
            Send(new TriggerPlayerDisconnected(errorCode: 0, $"The scene {command.sceneName} can't be loaded"));
    }

    /// <summary>Shows or hides all root objects of the city. Returns false if the city isn't loaded.</summary>
    bool SetCityActive(bool isShown)
    {
        var roots = World.Scenes.FindAll<CityBuildingRootTag>(withInactive: true);
        foreach (var root in roots)
            root.Object.SetActive(isShown);
        return roots.Count > 0;
    }

    /// <summary>Returns to the normal view of the city, without a selected building.</summary>
    void ShowCityAgain()
    {
        cityReferences.Value.Data.DeselectBuilding();
        HelperCore.ReturnToMainCamera();
        Send(new TriggerChangeCamera(MyCameraType.CITY, LoadingScreenType.NONE));
    }

    // --- unloading

    public void UnloadScene(TriggerUnloadScene command) => Unload(command).Forget();

    /// <summary>Unloads a scene behind a loading screen, or hides the city if it stays in memory.</summary>
    async Task Unload(TriggerUnloadScene command)
    {
        HelperCore.StartLoading(command.loadingScreenType);
        try
        {
            await WaitUntilScreenIsCovered(command);
            if (ShouldKeepCity(command))
                await HideCity();
            else
            {
                await World.Scenes.Unload(command.sceneName);
                sceneLoadingScriptable.Value.Data.RemoveSceneOperation(command.sceneName);
            }

            // frees the memory of the vehicle assembly immediately, because this scene has the largest models
            if (command.sceneName.Contains(AssemblyName))
                GC.Collect();
            command.TriggerOnCompleteOperation(succeeded: true);
        }
        finally
        {
            ReportFailureUnlessCompleted(command);
            HelperCore.FinishLoading(command.loadingScreenType);
        }

        Send(new OnSceneUnloaded(command.sceneName));
    }

    async Task HideCity()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        await Wait.Seconds(PopupCloseSeconds);
        SetCityActive(false);
    }
}
