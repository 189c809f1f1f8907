namespace Vantor;

/// <summary>Runs the city's initialisation systems one after another when the city is loaded for the first time.</summary>
public class GameInitializationController : Component
{
    const string FIRST_TIME_ENTER = "fist_time_enter";

    /// <summary>True if the player has already been in the city on this device.</summary>
    public static bool HasEnteredCity => PlayerPrefs.HasKey(FIRST_TIME_ENTER);

    public ResettableSystemAndStatusPair[] initializationSystems = [];

    readonly Listeners listeners = new();

    static bool hasRunInProcess
    {
        get => World.Current.GetSingleton<Run>().HasBegun;
        set => World.Current.GetSingleton<Run>().HasBegun = value;
    }

    sealed class Run
    {
        public bool HasBegun;
    }

    public bool hasInitialized { get; private set; }
    public bool hasCompleted { get; private set; }

    protected override void OnCreated() => listeners.Add<OnSceneLoaded>(OnLoaded);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Starts the initialisation systems when a scene is loaded for the first time after a start of the game.</summary>
    void OnLoaded(OnSceneLoaded loaded)
    {
        if (!loaded.isFirstLoad && hasRunInProcess)
        {
            SendReady();
            return;
        }
        hasRunInProcess = true;
        hasCompleted = false;
        foreach (var pair in initializationSystems)
            pair.status.ResetScriptable();
        hasInitialized = true;
    }

    protected override void OnStep()
    {
        if (hasInitialized && !hasCompleted)
            ContinueOrComplete();
    }

    void ContinueOrComplete()
    {
        if (Array.Find(initializationSystems, static pair => !pair.status.Data.hasCompletedInitialization) is { } next)
        {
            if (!next.status.Data.hasStartedInitialization)
                next.StartInitialization();
            return;
        }
        hasCompleted = true;
        if (!HasEnteredCity)
            PlayerPrefs.SetInt(FIRST_TIME_ENTER, 1);
        SendReady();
    }

    /// <summary>Runs those initialisation systems again that are marked as resettable.</summary>
    public void ResetResettableControllers()
    {
        foreach (var pair in initializationSystems)
            if (pair.resettable)
                pair.ResetInitialization();
        ContinueOrComplete();
    }

    static void SendReady() => Send(new OnEndLoadGameSystems());
}
