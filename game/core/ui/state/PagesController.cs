namespace Vantor;

/// <summary>Records which pages and popups are open. When the back key is pressed, it presses the newest back button.</summary>
public class PagesController : Component
{
    /// <summary>If the back key is pressed twice within these seconds, the game asks whether to quit.</summary>
    const float TIME_CLICK_TO_QUIT = 0.25f;

    public UIPage? quitGamePopup;
    public RuntimePagesScriptable runtimePagesScriptable = DataContainers.Get<RuntimePagesScriptable>();

    /// <summary>Recorded as the current page at the start, without an event.</summary>
    public string defaultPage = "";

    readonly Listeners listeners = new();
    double timeCount;
    string wasOnPage = "";

    PagesData Pages => runtimePagesScriptable.Data;

    // this component must be created before all that show popups, so that popups are recorded before others react to the event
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
        // the main page, and pages of scenes that are still loading, may be requested before they can be shown
        if (page != CityPages.Main && ScenePages.Has(page)
            && World.Scenes.FindAll<ScenePages>().Exists(static pages => pages.isRoom) && !CanShow<UIPagesController>(page))
            LogUnavailablePage(page);
        TapShield.BlockDoubleTap();
        wasOnPage = Pages.currentPage;
        Pages.SetCurrentPage(page);
        Pages.SetCurrentSubPage("");
    }

    void ChangeSubPage(TriggerChangeSubPage change)
    {
        TapShield.BlockDoubleTap();
        Pages.SetCurrentSubPage(change.subPageState);
    }

    void OpenPopup(TriggerOpenPopup open)
    {
        TapShield.BlockDoubleTap();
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
            TapShield.BlockDoubleTap();
        if (close.closeAllPopups)
            Pages.CloseAllPopups();
        else
            Pages.ClosePopup();
    }

    protected override void OnStep()
    {
        if (World.Input.BackPressed)
            GoBack();
    }

    void GoBack()
    {
        var now = World.Time.Now;
        if (now - timeCount > TIME_CLICK_TO_QUIT && Pages.GetBackButtonUI() is { } button)
        {
            timeCount = now;
            button.OnBack();
        }
        // the invisible overlay means that the player is watching something that ends by itself
        else if (World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.INVISIBLE) != true)
            quitGamePopup?.DoPageOpen();
    }
}
