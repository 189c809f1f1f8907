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
        if (IsExperiencedPlayerOnNewDevice())
            MarkAllHintsAsSeen();

        EventManager.Instance.AddListener<OnSceneLoaded>(ShowCityWhenLoaded);
        Send(new TriggerLoadScene(GameSceneNames.City, LoadSceneMode.Additive, isFirstLoad: true));
    }

    /// <summary>Prevents that the game explains its pages again. The device stores which hints were shown, so a new device would show all of them.</summary>
    static void MarkAllHintsAsSeen()
    {
        foreach (var hints in ImplementationFinder.CreateAll<IOneTimeHints>())
            hints.MarkAllHintsAsSeen();
    }

    static bool IsExperiencedPlayerOnNewDevice()
    {
        var hasPlayerChanged = World.Current.Scenes.Find<SaveGameController>() is { HasPlayerChanged: true };
        var isNewOnDevice = !GameInitializationController.HasEnteredCity || hasPlayerChanged;
        return isNewOnDevice && GameData.PlayerStatus.level > 1;
    }

    /// <summary>Shows the city as soon as it is loaded. Ignores other scenes, such as the one for the restart of the game.</summary>
    static void ShowCityWhenLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName != GameSceneNames.City)
            return;

        EventManager.Instance.RemoveListener<OnSceneLoaded>(ShowCityWhenLoaded);
        ShowCity().Forget();
    }

    /// <summary>Hides the loading screen, unless a feature opens another scene directly.</summary>
    static async Task ShowCity()
    {
        var hasOpenedOtherScene = await FirstSceneStarter.TryStartFirstScene();
        if (!hasOpenedOtherScene)
            HelperCore.FinishLoading(LoadingScreenType.FULL_SCREEN);
    }
}
