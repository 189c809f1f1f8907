using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Starts the game afresh: from its data on where that is enough, else from the very beginning.</summary>
public class SoftResetController : Component
{
    /// <summary>Switched on, it begins the full reset.</summary>
    public SceneObject completeReseter = null!;

    protected override void OnStarted() => CheckResetType();

    void CheckResetType()
    {
        // what lives on this device alone is not in the server's record
        World.Scenes.Find<SaveGameController>()?.Save();
        // whoever comes back after a long time may have left over a trouble that is gone
        UINetworkError.CloseAll();
        if (World.Scenes.Find<LoadingInitializationController>() is { hasCompleted: true } && HelperCore.IsFeatureEnabled(FeatureToggle.SOFT_RESET))
            DoSoftResetProcess().Forget();
        else
            DoCompleteReset();
    }

    void DoCompleteReset() => completeReseter.SetActive(true);

    async Task DoSoftResetProcess()
    {
        HelperCore.StartLoading(LoadingScreenType.FULL_SCREEN);
        try
        {
            await UnloadAllUnnecessaryScenes(World, Object.Scene!, GameScenes.Loading);
            // the settings lie over all scenes
            Send(new TriggerClosePopup(closeAllPopups: true));
            World.Scenes.Find<PageQueue>()?.Forget();
            // nobody is left who would take them back
            foreach (var screen in Enum.GetValues<LoadingScreenType>())
                if (screen != LoadingScreenType.FULL_SCREEN)
                    HelperCore.FinishLoading(screen, forced: true);
            await Wait.Milliseconds(1100);
            GiveWay();
            // what the player owns isn't known for a while
            var properties = World.Scenes.Find<AnalyticsPropertiesController>();
            properties?.Enabled = false;
            // from here on there is nothing to save, until the player is loaded again
            World.Scenes.Find<SaveGameController>()!.initializationState.ResetScriptable();
            World.Scenes.Find<GameUpdateController>()?.ForgetPlayer();
            // the back key would no longer know the question whether to leave
            World.Scenes.Find<QuitGamePopup>()?.ClosePopup();
            // what he has silenced stays silent meanwhile: the music of the town plays on
            var configs = Containers.Get<RuntimePlayerConfigsScriptable>();
            var chosen = configs.Data;
            RuntimeScriptablesController.Reset(ScriptableObjectsLocatorManager.Instance.RuntimeContainers);
            configs.Data = chosen;
            if (!(await ReInitializeSystem<InitializeScriptableDatabasesSystem>()
                && await ReInitializeSystem<SaveGameController>()
                && await ReInitializeSystem<InitializePlayerDataStructureSystem>()
                && await ReInitializeSystem<PreloadScriptablesController>()))
            {
                Log.Exception(new InvalidOperationException("Soft Reset failed, doing a complete reset"));
                DoCompleteReset();
                return;
            }
            World.Scenes.Find<VirtualTransactionManager>()?.DoInitialization();
            properties?.Enabled = true;
            // what is created from here on mustn't go with this scene
            World.Scenes.Active = World.Scenes.Find(GameScenes.Loading)!;
            LastingSystems.BuildAnew(World);
            // such as the settings, whose scene has stayed
            Send(new TriggerClosePopup(closeAllPopups: true));
            Send(new TriggerUnloadScene(GameScenes.Reset));
            var city = new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: true);
            Send(city);
            await city.Task;
            await FirstWays.Lead();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
        }
    }

    /// <summary>Takes down every scene but the resetting one and those named, also what is still on its way. Of several resets the last one goes on.</summary>
    public static async Task UnloadAllUnnecessaryScenes(World world, Scene own, params string[] kept)
    {
        while (world.Scenes.IsLoading)
            await Wait.NextFrame();
        if (world.Scenes.Find(GameScenes.Reset) != own)
            throw new OperationCanceledException();
        foreach (var scene in world.Scenes.Loaded.ToArray())
            if (scene != own && !kept.Contains(scene.Name))
                await world.Scenes.Unload(scene);
    }

    /// <summary>True when the system succeeded. One that gives up leaves its screen to the player, and a further reset takes over.</summary>
    async Task<bool> ReInitializeSystem<T>() where T : InitializationSystem
    {
        var system = World.Scenes.Find<T>()!;
        system.DoInitialization();
        while (!system.initializationState.Data.hasCompletedInitialization)
        {
            await Wait.NextFrame();
            GiveWay();
        }
        return system.initializationState.Data.hasSuccessfullyInitialized;
    }

    /// <summary>Ends this reset when a further one has taken it down.</summary>
    void GiveWay()
    {
        if (IsDestroyed)
            throw new OperationCanceledException();
    }
}
