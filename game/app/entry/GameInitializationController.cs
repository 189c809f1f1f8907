namespace Vantor;

/// <summary>Runs the city's initialisation systems one after another when the city is loaded for the first time.</summary>
public class GameInitializationController : Component
{
    const string FIRST_TIME_ENTER = "fist_time_enter";

    /// <summary>True if the player has already been in the city on this device.</summary>
    public static bool HasEnteredCity => PlayerPrefs.HasKey(FIRST_TIME_ENTER);

    public ResettableSystemAndStatusPair[] initializationSystems = [];

    readonly Listeners listeners = new();

    /// <summary>True if a scene was already loaded since the start of the game.</summary>
    static bool HasLoadedAnyScene
    {
        get => World.Current.GetSingleton<SceneLoadState>().HasLoadedAnyScene;
        set => World.Current.GetSingleton<SceneLoadState>().HasLoadedAnyScene = value;
    }

    public bool hasInitialized { get; private set; }
    public bool hasCompleted { get; private set; }

    protected override void OnCreated() => listeners.Add<OnSceneLoaded>(PrepareSystems);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Runs the initialisation systems when a scene is loaded for the first time after a start of the game, but not when the player only returns to
    /// the city.</summary>
    void PrepareSystems(OnSceneLoaded loaded)
    {
        var isFirstScene = loaded.isFirstLoad || !HasLoadedAnyScene;
        HasLoadedAnyScene = true;
        if (isFirstScene)
            RunAllSystems();
        else
            SendGameReady();
    }

    /// <summary>Lets <see cref="OnStep"/> start the systems one after another.</summary>
    void RunAllSystems()
    {
        foreach (var pair in initializationSystems)
            pair.status.ResetScriptable();
        hasCompleted = false;
        hasInitialized = true;
    }

    protected override void OnStep()
    {
        if (hasInitialized && !hasCompleted)
            StartNextSystem();
    }

    /// <summary>Starts the next initialisation system when the previous one is complete.</summary>
    void StartNextSystem()
    {
        var current = Array.Find(initializationSystems, static pair => !pair.status.Data.hasCompletedInitialization);
        if (current is null)
            CompleteInitialization();
        else if (!current.status.Data.hasStartedInitialization)
            current.StartInitialization();
    }

    void CompleteInitialization()
    {
        hasCompleted = true;
        RememberEnteredCity();
        SendGameReady();
    }

    /// <summary>Stores on this device that the player has been in the city.</summary>
    static void RememberEnteredCity()
    {
        if (!HasEnteredCity)
            PlayerPrefs.SetInt(FIRST_TIME_ENTER, 1);
    }

    /// <summary>Runs those initialisation systems again that are marked as resettable.</summary>
    public void ResetResettableControllers()
    {
        foreach (var pair in initializationSystems)
            if (pair.resettable)
                pair.ResetInitialization();
        StartNextSystem();
    }

    static void SendGameReady() => Send(new OnEndLoadGameSystems());

    sealed class SceneLoadState
    {
        public bool HasLoadedAnyScene;
    }
}
