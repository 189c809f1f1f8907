namespace Vantor;

/// <summary>Keeps the record of what is on the screen, and turns the back key into a press of the newest back button.</summary>
public class PagesController : Component
{
    /// <summary>A second press within these seconds asks whether to quit.</summary>
    const float TIME_CLICK_TO_QUIT = 0.25f;

    public UIPage? quitGamePopup;
    public RuntimePagesScriptable runtimePagesScriptable = Containers.Get<RuntimePagesScriptable>();

    /// <summary>Recorded as the current page from the start; no command is sent.</summary>
    public string defaultPage = "";

    readonly Listeners listeners = new();
    double timeCount;
    string wasOnPage = "";

    PagesData Pages => runtimePagesScriptable.Data;

    // created before whatever shows popups: whoever hears a command after it finds it recorded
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
        // between scenes the next page is named before it can be seen, and so is the way home
        if (page != CityPages.Main && ScenePages.Has(page) && World.Scenes.FindAll<ScenePages>().Exists(static pages => pages.isRoom) && !CanShow<UIPagesController>(page))
            Complain(page);
        TapShield.AfterTap();
        wasOnPage = Pages.currentPage;
        Pages.SetCurrentPage(page);
        Pages.SetCurrentSubPage("");
    }

    void ChangeSubPage(TriggerChangeSubPage change)
    {
        TapShield.AfterTap();
        Pages.SetCurrentSubPage(change.subPageState);
    }

    void OpenPopup(TriggerOpenPopup open)
    {
        TapShield.AfterTap();
        // nobody would see it, nor could close it
        if (CanShow<UIPopupsController>(open.targetPopup))
            Pages.AddOpenPopup(open.targetPopup, open.closeCurrentOpenPopup);
        else
            Complain(open.targetPopup);
    }

    bool CanShow<T>(string page) where T : UIBaseController => World.Scenes.FindAll<T>().Exists(controller => controller.Knows(page));

    void Complain(string page) => Log.Error($"\"{page}\" can't open here, over \"{Pages.currentPage}\"");

    void ClosePopup(TriggerClosePopup close)
    {
        if (Pages.HasPopupOpen)
            TapShield.AfterTap();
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
        // what the player only watches, such as new places that open on the map, ends by itself
        else if (World.Scenes.Find<UILoadingScreen>()?.IsShow(UILoadingScreen.LoadingScreenType.INVISIBLE) != true)
            quitGamePopup?.DoPageOpen();
    }
}
