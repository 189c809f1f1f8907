namespace Oskel.Extensions;

/// <summary>Base class of managers that exist only once. A manager is found or created on first use and stays across scenes. After it was destroyed, it is not
/// created again.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    static World? lastWorld;
    static State? lastState;

    static State Shared
    {
        get
        {
            if (lastState is null || lastWorld != World.Current)
                (lastWorld, lastState) = (World.Current, World.Current.GetSingleton<State>());
            return lastState;
        }
    }

    /// <summary>The only manager of this type. It is created on first use.
    /// Null after it was destroyed, until <see cref="ClearShutdownFlag"/> is called.</summary>
    public static T Instance => Find()!;

    /// <summary>The same as <see cref="Instance"/>, but null while no game is running. For code that may run while the game closes.</summary>
    public static T? InstanceOrNull => World.IsRunning ? Find() : null;

    static T? Find()
    {
        var shared = Shared;
        if (shared.IsShuttingDown)
            return null;
        if (shared.Live.OrNull() is { } manager)
            return manager;
        lock (shared.FindOrCreate)
        {
            shared.Live = World.Current.Scenes.Find<T>();
            if (shared.Live is null)
            {
                var managerObject = new SceneObject(typeof(T).Name);
                managerObject.MoveTo(World.Current.Scenes.Persistent);
                shared.Live = managerObject.Add<T>();
            }
            shared.Live.Object.Name = $"{typeof(T).FullName} (Singleton)";
            shared.Live.Object.KeepAcrossScenes();
            return shared.Live;
        }
    }

    /// <summary>Allows a destroyed manager to be created again.</summary>
    public static void ClearShutdownFlag() => Shared.IsShuttingDown = false;

    protected override void OnCreated()
    {
        if (InstanceOrNull is not null && Shared.Live != this)
            Object.Destroy();
    }

    protected override void OnDestroyed()
    {
        if (Shared.Live == this)
            Shared.IsShuttingDown = true;
    }

    /// <summary>Holds the only manager of this type. Each world has its own.</summary>
    sealed class State
    {
        public readonly Lock FindOrCreate = new();
        public T? Live;
        public bool IsShuttingDown;
    }
}
