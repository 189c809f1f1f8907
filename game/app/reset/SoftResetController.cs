using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Restarts the game. Reloads only the settings, the player's data and the city if that is enough, otherwise restarts everything.</summary>
public class SoftResetController : Component
{
    const int MillisecondsBeforeDataReset = 1100;

    /// <summary>An inactive object that restarts the whole game when it is activated.</summary>
    public SceneObject completeReseter = null!;

    /// <summary>Shows the progress bar. Null if the loading scene no longer exists.</summary>
    LoadingInitializationController? LoadingProgress => World.Scenes.Find<LoadingInitializationController>();

    protected override void OnStarted() => CheckResetType();

    /// <summary>Starts the soft reset, which is quicker, if that is possible. Otherwise, starts the complete one.</summary>
    void CheckResetType()
    {
        // saves data that exists only on this device, because the server can't restore it
        World.Scenes.Find<SaveGameController>()?.Save();

        // closes old error messages, because their cause may be gone
        UINetworkError.CloseAllErrors();

        var hasStartedCompletely = World.Scenes.Find<LoadingInitializationController>() is { hasCompleted: true };
        var canDoSoftReset = hasStartedCompletely && HelperCore.IsFeatureEnabled(FeatureToggle.SOFT_RESET);
        if (canDoSoftReset)
            DoSoftResetProcess().Forget();
        else
            DoCompleteReset();
    }

    void DoCompleteReset() => completeReseter.SetActive(true);

    /// <summary>Closes the city, loads its data again, and opens it. Does a complete reset if that fails.</summary>
    async Task DoSoftResetProcess()
    {
        HelperCore.StartLoading(LoadingScreenType.FULL_SCREEN);
        try
        {
            await CloseCity();
            LoadingProgress?.ShowRestartProgress("start_settings", progress: 0.3f);
            await Wait.Milliseconds(MillisecondsBeforeDataReset);
            StopIfNewerResetHasStarted();

            var isReloaded = await ReloadData();
            if (isReloaded)
                await OpenCityAgain();
            else
            {
                Log.Exception(new InvalidOperationException("Soft Reset failed, doing a complete reset"));
                DoCompleteReset();
            }
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
        }
    }

    /// <summary>Loads the settings and the player's data again. Returns false if that fails.</summary>
    async Task<bool> ReloadData()
    {
        // stops updating the analytics properties until the player's data has been loaded again
        var properties = World.Scenes.Find<AnalyticsPropertiesController>();
        properties?.Enabled = false;

        ResetRuntimeData();
        var isReloaded = await ReloadSettingsAndPlayer();
        if (!isReloaded)
            return false;

        World.Scenes.Find<VirtualTransactionManager>()?.DoInitialization();
        properties?.Enabled = true;
        return true;
    }

    /// <summary>Unloads the city, and closes everything that may still cover the screen except the loading screen of this reset.</summary>
    async Task CloseCity()
    {
        await UnloadAllUnnecessaryScenes(World, Object.Scene!, GameSceneNames.Loading);

        // popups don't belong to the unloaded scenes
        Send(new TriggerClosePopup(closeAllPopups: true));
        World.Scenes.Find<PageQueue>()?.Reset();
        HideOtherLoadingScreens();
    }

    /// <summary>Hides all loading screens except the one of this reset. The objects that would hide them no longer exist.</summary>
    static void HideOtherLoadingScreens()
    {
        foreach (var screenType in Enum.GetValues<LoadingScreenType>())
            if (screenType != LoadingScreenType.FULL_SCREEN)
                HelperCore.FinishLoading(screenType, forced: true);
    }

    /// <summary>Removes the data that belongs to the running game, except the player's preferences.</summary>
    void ResetRuntimeData()
    {
        StopSavingUntilDataIsLoaded();
        World.Scenes.Find<GameUpdateController>()?.IgnoreUpdates();

        // the back key could no longer close this popup after the data has been removed
        World.Scenes.Find<QuitGamePopup>()?.ClosePopup();

        // the preferences include the sound settings, and the music continues during the reset
        var preferences = GameData.Get<RuntimePlayerConfigsScriptable>();
        var keptPreferences = preferences.Data;
        RuntimeScriptablesController.Reset(ScriptableObjectsLocatorManager.Instance.RuntimeContainers);
        preferences.Data = keptPreferences;
    }

    /// <summary>Marks the controller that saves the game as not initialised. It saves nothing before it has loaded the player's data again.</summary>
    void StopSavingUntilDataIsLoaded() => World.Scenes.Find<SaveGameController>()!.initializationState.ResetScriptable();

    /// <summary>Returns whether everything was loaded. Stops at the first system that fails.</summary>
    async Task<bool> ReloadSettingsAndPlayer() =>
        await ReInitializeSystem<InitializeScriptableDatabasesSystem>("start_settings", progress: 0.4f)
        && await ReInitializeSystem<SaveGameController>("start_player", progress: 0.5f)
        && await ReInitializeSystem<InitializePlayerDataStructureSystem>("start_things", progress: 0.6f)
        && await ReInitializeSystem<PreloadScriptablesController>("start_city", progress: 0.7f);

    /// <summary>Replaces the scene of this reset by the city, and then opens another scene if a feature requires that.</summary>
    async Task OpenCityAgain()
    {
        // new objects belong to the active scene, which can't be the scene of this reset, because it is unloaded below
        World.Scenes.Active = World.Scenes.Find(GameSceneNames.Loading)!;
        PersistentSystems.RecreateAllSystems(World);

        // closes popups that are still open, such as the settings, whose scene stays loaded
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerUnloadScene(GameSceneNames.GameRestart));

        LoadingProgress?.FinishRestartProgress();
        var loadCity = new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: true);
        Send(loadCity);
        await loadCity.Task;
        await FirstSceneStarter.TryStartFirstScene();
    }

    /// <summary>
    /// Unloads all scenes except the reset scene and the given ones. Waits first for scenes that are still loading. Throws if a newer reset is running.
    /// </summary>
    public static async Task UnloadAllUnnecessaryScenes(World world, Scene resetScene, params string[] keptSceneNames)
    {
        while (world.Scenes.IsLoading)
            await Wait.NextFrame();

        // each reset has its own scene with the same name
        var newestResetScene = world.Scenes.Find(GameSceneNames.GameRestart);
        if (newestResetScene != resetScene)
            throw new OperationCanceledException();

        foreach (var scene in world.Scenes.Loaded.ToArray())
            if (scene != resetScene && !keptSceneNames.Contains(scene.Name))
                await world.Scenes.Unload(scene);
    }

    /// <summary>Runs an initialisation system again, and returns whether it succeeded.</summary>
    /// <param name="textKey">The key of the text that is shown below the progress bar.</param>
    /// <param name="progress">The progress of the restart before this system, from 0 to 1.</param>
    async Task<bool> ReInitializeSystem<T>(string textKey, float progress) where T : InitializationSystem
    {
        LoadingProgress?.ShowRestartProgress(textKey, progress);
        var system = World.Scenes.Find<T>()!;
        system.DoInitialization();

        // a system that shows an error screen stays incomplete until the player restarts the game, which begins a newer reset
        while (!system.initializationState.Data.hasCompletedInitialization)
        {
            await Wait.NextFrame();
            StopIfNewerResetHasStarted();
        }

        return system.initializationState.Data.hasSuccessfullyInitialized;
    }

    /// <summary>Throws an exception that ends this reset if a newer reset has destroyed this component.</summary>
    void StopIfNewerResetHasStarted()
    {
        if (IsDestroyed)
            throw new OperationCanceledException();
    }
}
