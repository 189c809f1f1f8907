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
        EventManager.Instance.AddListenerOnce<OnSceneLoaded>(static _ => Arrive().Forget());
        Send(new TriggerLoadScene(GameScenes.City, LoadSceneMode.Additive, isFirstLoad: true));
    }

    /// <summary>The picture of the start goes, unless somebody leads the player on behind it.</summary>
    static async Task Arrive()
    {
        try
        {
            foreach (var way in Kinds.Make<IFirstWay>())
                if (await way.Lead())
                    return;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            VtrLogger.LogException(failure.Message, failure);
        }
        HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
    }
}
