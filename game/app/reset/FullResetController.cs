namespace Vantor;

/// <summary>Restarts the whole game except the game server, beginning with the first loading scene.</summary>
public class FullResetController : Component
{
    const int MillisecondsBeforeDestruction = 1050, MillisecondsAfterDestruction = 500;

    protected override void OnStarted() => DoResetProcess().Forget();

    async Task DoResetProcess()
    {
        await SoftResetController.UnloadAllUnnecessaryScenes(World, Object.Scene!);
        await Wait.Milliseconds(MillisecondsBeforeDestruction);

        var hasNewerResetStarted = IsDestroyed;
        if (hasNewerResetStarted)
            return;

        DestroyEverything(World);
        await Wait.Milliseconds(MillisecondsAfterDestruction);
        ResetSingletonsFlags();
        AddFeaturesAgain();
        World.Scenes.Load(GameSceneNames.Loading);
    }

    void AddFeaturesAgain()
    {
        // the features add their entries to these lists again
        var preloadPlan = World.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Clear();
        preloadPlan.EndpointsNeededByFeatures.Clear();
        FeatureLoader.AddAllFeatures(World);
    }

    /// <summary>Destroys all objects that stay in all scenes, except the game server.</summary>
    static void DestroyEverything(World world)
    {
        // destroys the event manager last, because the other objects remove their listeners from it
        var eventManager = EventManager.Instance;
        foreach (var root in world.Scenes.Persistent.Roots.ToArray())
        {
            var isGameServer = root.Get<LocalServer>() is not null;
            var isEventManager = root == eventManager.Object;
            if (!isGameServer && !isEventManager)
                root.Destroy();
        }

        eventManager.RemoveAll();
        eventManager.ClearAllQueues();
        eventManager.Object.Destroy();
    }

    /// <summary>Allows the destroyed singletons to be created again.</summary>
    static void ResetSingletonsFlags()
    {
        EventManager.ClearShutdownFlag();
        ScriptableObjectsLocatorManager.ClearShutdownFlag();
        InputManager.ClearShutdownFlag();
        InteractionManager.ClearShutdownFlag();
        WebRequestController.ClearShutdownFlag();
        IAPController.ClearShutdownFlag();
    }
}
