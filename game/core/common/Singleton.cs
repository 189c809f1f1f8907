namespace Oskel.Extensions;

/// <summary>Base class of managers that exist only once. A manager is found or created on first use and stays across scenes. After it was destroyed, it is not
/// created again.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    static World? cachedWorld;
    static State? cachedState;

    static State SharedState
    {
        get
        {
            if (cachedState is null || cachedWorld != World.Current)
                (cachedWorld, cachedState) = (World.Current, World.Current.GetSingleton<State>());
            return cachedState;
        }
    }

    /// <summary>The only manager of this type. It is created on first use.
    /// Null after it was destroyed, until <see cref="ClearShutdownFlag"/> is called.</summary>
    public static T Instance => FindOrCreateInstance()!;

    /// <summary>The same as <see cref="Instance"/>, but null while no game is running. For code that may run while the game closes.</summary>
    public static T? InstanceOrNull => World.IsRunning ? FindOrCreateInstance() : null;

    static T? FindOrCreateInstance()
    {
        var shared = SharedState;
        if (shared.IsShuttingDown)
            return null;
        if (shared.Instance.NullIfDestroyed() is { } manager)
            return manager;

        lock (shared.CreationLock)
        {
            shared.Instance = World.Current.Scenes.Find<T>();
            if (shared.Instance is null)
            {
                var managerObject = new SceneObject(typeof(T).Name);
                managerObject.MoveTo(World.Current.Scenes.Persistent);
                shared.Instance = managerObject.Add<T>();
            }

            shared.Instance.Object.Name = $"{typeof(T).FullName} (Singleton)";
            shared.Instance.Object.KeepAcrossScenes();
            return shared.Instance;
        }
    }

    /// <summary>Allows <see cref="Instance"/> to create this manager again after it was destroyed.</summary>
    public static void ClearShutdownFlag() => SharedState.IsShuttingDown = false;

    protected override void OnCreated()
    {
        if (InstanceOrNull is not null && SharedState.Instance != this)
            Object.Destroy();
    }

    protected override void OnDestroyed()
    {
        if (SharedState.Instance == this)
            SharedState.IsShuttingDown = true;
    }

    /// <summary>The state of a singleton in one world: its only instance, and whether this instance has been destroyed.</summary>
    sealed class State
    {
        public readonly Lock CreationLock = new();
        public T? Instance;
        public bool IsShuttingDown;
    }
}
