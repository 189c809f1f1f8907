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
    double timeCount;
    string wasOnPage = "";

    PagesData Pages => runtimePagesScriptable.Data;

    // this component must be created before all others that react to popup events, so that it receives these events first
    protected override void OnCreated()
    {
        runtimePagesScriptable.ResetScriptable();
        if (defaultPage != "")
            Pages.SetCurrentPage(defaultPage);
        listeners
            .Add<TriggerChangePage>(change => ChangePage(change.pageState))
            .Add<TriggerGoToPreviousPage>(_ => ChangePage(wasOnPage))
            .Add<TriggerChangeSubPage>(ChangeSubPage)
            .Add<TriggerOpenPopup>(OpenPopup)
            .Add<TriggerClosePopup>(ClosePopup);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ChangePage(string page)
    {
        // inside a building, only pages of the open scenes can be shown; any other page is an error.
        // The main page is an exception, because it is requested shortly before the city is visible
        if (page != CityPages.Main && ScenePages.HasPage(page)
            && World.Scenes.FindAll<ScenePages>().Exists(static pages => pages.isSceneInsideBuilding) && !CanShow<UIPagesController>(page))
            LogUnavailablePage(page);
        World.Ui.Input.IgnoreDoubleTap();
        wasOnPage = Pages.currentPage;
        Pages.SetCurrentPage(page);
        Pages.SetCurrentSubPage("");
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

    bool CanShow<T>(string page) where T : UIBaseController => World.Scenes.FindAll<T>().Exists(controller => controller.HasPage(page));

    void LogUnavailablePage(string page) => Log.Error($"\"{page}\" can't open here, over \"{Pages.currentPage}\"");

    void ClosePopup(TriggerClosePopup close)
    {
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

    void GoBack()
    {
        var now = World.Time.ScaledSeconds;
        if (now - timeCount > TIME_CLICK_TO_QUIT && Pages.GetBackButtonUI() is { } button)
        {
            timeCount = now;
            button.OnBack();
        }
        // an invisible loading screen blocks touches during animations; the back key must not open the popup for quitting then either
        else if (World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.INVISIBLE) != true)
            quitGamePopup?.DoPageOpen();
    }
}
