namespace Oskel.Extensions;

/// <summary>Base of a manager of which there is one: found or made at its first use, kept across scene loads,
/// and no longer handed out once it was destroyed.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    /// <summary>What all managers of this type share; each world has its own.</summary>
    sealed class State
    {
        public readonly Lock FindOrCreate = new();
        public T? Live;
        public bool IsShuttingDown;
    }

    static World? lastWorld;
    static State? lastState;

    static State Shared
    {
        get
        {
            if (lastState is null || lastWorld != World.Current)
                (lastWorld, lastState) = (World.Current, World.Current.Slot<State>());
            return lastState;
        }
    }

    /// <summary>The live manager; null after its end, until <see cref="ClearShutdownFlag"/>.</summary>
    public static T Instance => Find()!;

    /// <summary>The live manager, or null after its end: for code that may run while the game closes.</summary>
    public static T? InstanceOrNone => World.IsRunning ? Find() : null;

    static T? Find()
    {
        var shared = Shared;
        if (shared.IsShuttingDown)
            return null;
        if (shared.Live.OrNone() is { } live)
            return live;
        lock (shared.FindOrCreate)
        {
            shared.Live = World.Current.Scenes.Find<T>();
            if (shared.Live is null)
            {
                var home = new SceneObject(typeof(T).Name);
                home.MoveTo(World.Current.Scenes.Persistent);
                shared.Live = home.Add<T>();
            }
            shared.Live.Object.Name = $"{typeof(T).FullName} (Singleton)";
            shared.Live.Object.KeepAcrossScenes();
            return shared.Live;
        }
    }

    /// <summary>Lets the next use find or make a manager again.</summary>
    public static void ClearShutdownFlag() => Shared.IsShuttingDown = false;

    protected override void OnCreated()
    {
        if (InstanceOrNone is not null && Shared.Live != this)
            Object.Destroy();
    }

    protected override void OnDestroyed()
    {
        if (Shared.Live == this)
            Shared.IsShuttingDown = true;
    }
}
