namespace Vantor;

/// <summary>Records which pages and popups are open. Also lets the back key press the newest back button on the screen.</summary>
public class PagesController : Component
{
    /// <summary>The game asks whether to quit if the back key is pressed twice within this number of seconds.</summary>
    const float TIME_CLICK_TO_QUIT = 0.25f;

    public UIPage? quitGamePopup;
    public RuntimePagesScriptable runtimePagesScriptable = GameData.Get<RuntimePagesScriptable>();

    /// <summary>The page that is recorded as the current one at the start. No event is sent for it.</summary>
    public string defaultPage = "";

    readonly Listeners listeners = new();

    /// <summary>Time at which the back key last pressed a back button, in seconds of the world's clock.</summary>
    double timeCount;

    /// <summary>The page that was open before the last change.</summary>
    string pageToReturnTo = "";

    PagesData Pages => runtimePagesScriptable.Data;

    // this component must be created before all others that react to popup events, so that it receives these events first
    protected override void OnCreated()
    {
        runtimePagesScriptable.ResetScriptable();
        if (defaultPage != "")
            Pages.SetCurrentPage(defaultPage);

        listeners
            .Add<TriggerChangePage>(change => ChangePage(change.pageState))
            .Add<TriggerGoToPreviousPage>(_ => ChangePage(pageToReturnTo))
            .Add<TriggerChangeSubPage>(ChangeSubPage)
            .Add<TriggerOpenPopup>(OpenPopup)
            .Add<TriggerClosePopup>(ClosePopup);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ChangePage(string page)
    {
        LogErrorIfUnavailable(page);
        World.Ui.Input.IgnoreDoubleTap();
        pageToReturnTo = Pages.currentPage;
        Pages.SetCurrentPage(page);
        Pages.SetCurrentSubPage("");
    }

    /// <summary>Logs an error if a page is opened inside a building, but belongs to another scene, where the player can't see it.</summary>
    void LogErrorIfUnavailable(string page)
    {
        // a name without a page, such as an empty one, only closes the current page
        var opensPage = ScenePages.HasPage(page);

        // the main page may open while the player is leaving the building
        if (!opensPage || page == CityPages.Main)
            return;

        var isInsideBuilding = World.Scenes.FindAll<ScenePages>().Exists(static pages => pages.isSceneInsideBuilding);
        if (isInsideBuilding && !CanShow<UIPagesController>(page))
            LogUnavailablePage(page);
    }

    void ChangeSubPage(TriggerChangeSubPage change)
    {
        World.Ui.Input.IgnoreDoubleTap();
        Pages.SetCurrentSubPage(change.subPageState);
    }

    void OpenPopup(TriggerOpenPopup open)
    {
        World.Ui.Input.IgnoreDoubleTap();

        // a popup that isn't part of the current scenes would be invisible and could not be closed
        if (CanShow<UIPopupsController>(open.targetPopup))
            Pages.AddOpenPopup(open.targetPopup, open.closeCurrentOpenPopup);
        else
            LogUnavailablePage(open.targetPopup);
    }

    /// <summary>Checks whether a page or popup belongs to one of the open scenes.</summary>
    /// <typeparam name="T">The type of the controllers that show pages or popups.</typeparam>
    bool CanShow<T>(string page) where T : UIBaseController => World.Scenes.FindAll<T>().Exists(controller => controller.HasPage(page));

    void LogUnavailablePage(string page) => Log.Error($"\"{page}\" can't open here, over \"{Pages.currentPage}\"");

    void ClosePopup(TriggerClosePopup close)
    {
        // the second tap of a double tap must not press what was behind the popup
        if (Pages.HasPopupOpen)
            World.Ui.Input.IgnoreDoubleTap();

        if (close.closeAllPopups)
            Pages.CloseAllPopups();
        else
            Pages.ClosePopup();
    }

    protected override void OnStep()
    {
        if (World.Input.WasBackPressed)
            GoBack();
    }

    /// <summary>Presses the newest back button. If there is none, or if the back key was pressed twice, asks whether to quit the game.</summary>
    void GoBack()
    {
        var now = World.Time.ScaledSeconds;
        var secondsSinceLastPress = now - timeCount;
        var wasPressedTwice = secondsSinceLastPress <= TIME_CLICK_TO_QUIT;
        var backButton = Pages.GetBackButtonUI();
        if (backButton is null || wasPressedTwice)
        {
            AskWhetherToQuit();
            return;
        }

        timeCount = now;
        backButton.OnBack();
    }

    /// <summary>Opens the popup for quitting the game, but not during animations in which all touches are blocked.</summary>
    void AskWhetherToQuit()
    {
        // an invisible loading screen blocks the touches
        var loadingScreen = World.Scenes.Find<UILoadingScreen>();
        var areTouchesBlocked = loadingScreen is not null && loadingScreen.IsShow(UILoadingScreen.LoadingScreenType.INVISIBLE);
        if (!areTouchesBlocked)
            quitGamePopup?.DoPageOpen();
    }
}
