using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Restarts the game. Reloads only the settings, the player's data and the city if that is enough, otherwise restarts everything.</summary>
public class SoftResetController : Component
{
    const int MillisecondsBeforeDataReset = 1100;

    /// <summary>An inactive object that restarts the whole game when it is activated.</summary>
    public SceneObject completeReseter = null!;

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

    /// <summary>Unloads the city, loads the settings and the player's data again, and opens the city with them. Does a complete reset if that fails.</summary>
    async Task DoSoftResetProcess()
    {
        HelperCore.StartLoading(LoadingScreenType.FULL_SCREEN);
        try
        {
            await CloseCity();
            await Wait.Milliseconds(MillisecondsBeforeDataReset);
            CancelIfReplaced();

            // stops updating the analytics properties until the player's data has been loaded again
            var properties = World.Scenes.Find<AnalyticsPropertiesController>();
            properties?.Enabled = false;

            ResetRuntimeData();
            var isReloaded = await ReloadSettingsAndPlayer();
            if (!isReloaded)
            {
                Log.Exception(new InvalidOperationException("Soft Reset failed, doing a complete reset"));
                DoCompleteReset();
                return;
            }

            World.Scenes.Find<VirtualTransactionManager>()?.DoInitialization();
            properties?.Enabled = true;
            await OpenCityAgain();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
        }
    }

    /// <summary>Unloads the city, and closes everything that may still cover the screen except the loading screen of this reset.</summary>
    async Task CloseCity()
    {
        await UnloadAllUnnecessaryScenes(World, Object.Scene!, GameSceneNames.Loading);

        // closes popups explicitly, because they don't belong to the scenes that are unloaded, and forgets those that wait to open
        Send(new TriggerClosePopup(closeAllPopups: true));
        World.Scenes.Find<PageQueue>()?.Reset();

        // hides all loading screens except the full screen one, because the objects that would hide them no longer exist
        foreach (var screenType in Enum.GetValues<LoadingScreenType>())
            if (screenType != LoadingScreenType.FULL_SCREEN)
                HelperCore.FinishLoading(screenType, forced: true);
    }

    /// <summary>Removes the data that belongs to the running game, except the player's preferences.</summary>
    void ResetRuntimeData()
    {
        // prevents saving until the player's data has been loaded again, because the controller saves only after its initialisation
        World.Scenes.Find<SaveGameController>()!.initializationState.ResetScriptable();
        World.Scenes.Find<GameUpdateController>()?.PauseUpdates();

        // closes the quit popup, because the back key could no longer close it after the data reset below
        World.Scenes.Find<QuitGamePopup>()?.ClosePopup();

        // keeps the player's preferences, which include the sound settings, because the music continues during the reset
        var preferences = GameData.Get<RuntimePlayerConfigsScriptable>();
        var keptPreferences = preferences.Data;
        RuntimeScriptablesController.Reset(ScriptableObjectsLocatorManager.Instance.RuntimeContainers);
        preferences.Data = keptPreferences;
    }

    /// <summary>Returns whether everything was loaded. Stops at the first system that fails.</summary>
    async Task<bool> ReloadSettingsAndPlayer() =>
        await ReInitializeSystem<InitializeScriptableDatabasesSystem>()
        && await ReInitializeSystem<SaveGameController>()
        && await ReInitializeSystem<InitializePlayerDataStructureSystem>()
        && await ReInitializeSystem<PreloadScriptablesController>();

    /// <summary>Replaces the scene of this reset by the city, and then opens another scene if a feature requires that.</summary>
    async Task OpenCityAgain()
    {
        // makes another scene active, because new objects belong to the active scene, and the scene of this reset is unloaded below
        World.Scenes.Active = World.Scenes.Find(GameSceneNames.Loading)!;
        PersistentSystems.RecreateAllSystems(World);

        // closes popups that are still open, such as the settings, whose scene stays loaded
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerUnloadScene(GameSceneNames.GameRestart));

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

        // a newer reset has its own scene of the same name
        var isNewerResetRunning = world.Scenes.Find(GameSceneNames.GameRestart) != resetScene;
        if (isNewerResetRunning)
            throw new OperationCanceledException();

        foreach (var scene in world.Scenes.Loaded.ToArray())
            if (scene != resetScene && !keptSceneNames.Contains(scene.Name))
                await world.Scenes.Unload(scene);
    }

    /// <summary>Runs an initialisation system again, and returns whether it succeeded. If the system shows an error screen, waits until the player restarts
    /// the game.</summary>
    async Task<bool> ReInitializeSystem<T>() where T : InitializationSystem
    {
        var system = World.Scenes.Find<T>()!;
        system.DoInitialization();
        while (!system.initializationState.Data.hasCompletedInitialization)
        {
            await Wait.NextFrame();

            // ends this reset if the player has restarted the game on the error screen
            CancelIfReplaced();
        }

        return system.initializationState.Data.hasSuccessfullyInitialized;
    }

    /// <summary>Throws an exception that ends this reset if a newer reset has destroyed this component.</summary>
    void CancelIfReplaced()
    {
        if (IsDestroyed)
            throw new OperationCanceledException();
    }
}
