using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Loads the city after the start of the game, and hides the loading screen.</summary>
public class GameInitializationFlowController : Component
{
    public LoadingInitializationController initializationController = null!;

    protected override void OnCreated()
    {
        initializationController.OnInitializationStart.Add(ShowLoading);
        initializationController.OnInitializationComplete.Add(EnterGame);
    }

    protected override void OnDestroyed()
    {
        initializationController.OnInitializationStart.Remove(ShowLoading);
        initializationController.OnInitializationComplete.Remove(EnterGame);
    }

    static void ShowLoading() => HelperCore.StartLoading(LoadingScreenType.FULL_SCREEN);

    static void EnterGame()
    {
        if (!GameInitializationController.HasEnteredCity && DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level > 1)
            Array.ForEach(Kinds.CreateAll<ISeenHintsMarker>(), static one => one.MarkSeen());
        EventManager.Instance.AddListener<OnSceneLoaded>(OnLoaded);
        Send(new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: true));
    }

    /// <summary>Waits for the city. After a restart, the event for the reset scene may still arrive before it.</summary>
    static void OnLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName != GameScenes.City)
            return;
        EventManager.Instance.RemoveListener<OnSceneLoaded>(OnLoaded);
        ShowCity().Forget();
    }

    /// <summary>Hides the loading screen, unless a feature leads the player on from the city.</summary>
    static async Task ShowCity()
    {
        if (!await FirstSceneLaunchers.TryLaunch())
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
    }
}
