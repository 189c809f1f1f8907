namespace Vantor;

/// <summary>Takes everything down, except the game server, and starts from the beginning.</summary>
public class FullResetController : Component
{
    protected override void OnStarted() => DoResetProcess().Forget();

    async Task DoResetProcess()
    {
        var world = World;
        await SoftResetController.UnloadAllUnnecessaryScenes(world, Object.Scene!);
        await Wait.Milliseconds(1050);
        // a further reset has taken this one down
        if (IsDestroyed)
            return;
        DestroyEverything(world);
        await Wait.Milliseconds(500);
        ResetSingletonsFlags();
        // features say again what they want to be loaded ahead
        var ahead = world.Slot<PreloadScriptablesController.Plan>();
        ahead.Endpoints.Clear();
        ahead.Dependencies.Clear();
        Features.AddAllTo(world);
        world.Scenes.Load(GameScenes.Loading);
    }

    static void DestroyEverything(World world)
    {
        // the bus goes last: what ends before it takes its listeners back
        var bus = EventManager.Instance;
        foreach (var root in world.Scenes.Persistent.Roots.ToArray())
            if (root != bus.Object && root.Get<LocalServer>() is null)
                root.Destroy();
        bus.RemoveAll();
        bus.ClearAllQueues();
        bus.Object.Destroy();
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
