namespace Vantor;

/// <summary>Restarts the whole game except the game server, beginning with the first loading scene.</summary>
public class FullResetController : Component
{
    protected override void OnStarted() => DoResetProcess().Forget();

    async Task DoResetProcess()
    {
        var world = World;
        await SoftResetController.UnloadAllUnnecessaryScenes(world, Object.Scene!);
        await Wait.Milliseconds(1050);

        // stops if a newer reset has started in the meantime, because the newer reset has destroyed this component
        if (IsDestroyed)
            return;

        DestroyEverything(world);
        await Wait.Milliseconds(500);
        ResetSingletonsFlags();

        // clears the lists of data to preload, because the features add their entries again
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Clear();
        preloadPlan.EndpointsNeededByFeatures.Clear();
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Load(GameSceneNames.Loading);
    }

    static void DestroyEverything(World world)
    {
        // destroys the event manager last, because other objects remove their listeners from it
        var eventManager = EventManager.Instance;
        foreach (var root in world.Scenes.Persistent.Roots.ToArray())
            if (root != eventManager.Object && root.Get<LocalServer>() is null)
                root.Destroy();
        eventManager.RemoveAll();
        eventManager.ClearAllQueues();
        eventManager.Object.Destroy();
    }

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
