using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Brings the player from the start into the city.</summary>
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
        if (!GameInitializationController.IsKnownHere && Containers.Get<RuntimePlayerStatusScriptable>().Data.level > 1)
            Array.ForEach(Kinds.Make<IFirstTimes>(), static one => one.MarkSeen());
        EventManager.Instance.AddListener<OnSceneLoaded>(OnLoaded);
        Send(new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: true));
    }

    /// <summary>When the game begins afresh, the scene by which it did so is announced late.</summary>
    static void OnLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName != GameScenes.City)
            return;
        EventManager.Instance.RemoveListener<OnSceneLoaded>(OnLoaded);
        Arrive().Forget();
    }

    /// <summary>The picture of the start goes, unless somebody leads the player on behind it.</summary>
    static async Task Arrive()
    {
        if (!await FirstWays.Lead())
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
    }
}
