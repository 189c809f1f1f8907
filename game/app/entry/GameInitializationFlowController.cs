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
        EventManager.Instance.AddListenerOnce<OnSceneLoaded>(static _ => HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN));
        Send(new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: true));
    }
}
