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

    /// <summary>Returns the manager, and creates it on first use. Returns null after it was destroyed.</summary>
    static T? FindOrCreateInstance()
    {
        var state = SharedState;
        if (state.IsShuttingDown)
            return null;
        if (state.Instance.NullIfDestroyed() is { } knownInstance)
            return knownInstance;

        lock (state.CreationLock)
        {
            // the manager may exist already: a scene can contain it, or another thread has just created it
            var instance = World.Current.Scenes.Find<T>() ?? CreateInstance();
            state.Instance = instance;
            instance.Object.Name = $"{typeof(T).FullName} (Singleton)";
            instance.Object.KeepAcrossScenes();
            return instance;
        }
    }

    static T CreateInstance()
    {
        var managerObject = new SceneObject(typeof(T).Name);
        managerObject.MoveTo(World.Current.Scenes.Persistent);
        return managerObject.Add<T>();
    }

    /// <summary>Allows <see cref="Instance"/> to create this manager again after it was destroyed.</summary>
    public static void ClearShutdownFlag() => SharedState.IsShuttingDown = false;

    /// <summary>Destroys this manager if another one exists already, for example because a scene contains a second one.</summary>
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
