namespace Vantor.UI;

/// <summary>The screens that stand from the start on and serve the whole game: loading overlays, sign-in, privacy, options,
/// what stops the game, and the way out.</summary>
public sealed record StartUpScreens(UILoadingScreen loadingScreen, PopupSettings settings, PrivacyPolicyPopup privacy, DownloadScreens downloads,
    QuitGamePopup quitGame, PagesController pages)
{
    /// <param name="parent">Takes the screens; null makes them roots of the scene.</param>
    public static StartUpScreens Build(SceneObject? parent)
    {
        var pages = new SceneObject("pages", parent).Add<PagesController>();
        var loading = LoadingOverlays.Build(parent);
        // the first thing that is seen, until whoever starts the game asks for it; a second later it would go by itself
        loading.dictionaryLoadingScreen[UILoadingScreen.LoadingScreenType.FULL_SCREEN].baseTransition.SetState(true);
        SceneLoading.SceneLoadingInfoView.Build(parent);
        var popups = Canvas.Create("start popups", ScreenOrder.Popups, parent).Object;
        var settings = PopupSettings.Build(popups);
        FirstSignOnUI.Build(popups);
        var privacy = PrivacyPolicyPopup.Build(popups);
        KicmpWarmupPopup.Build(popups);
        var downloads = DownloadScreens.Build(popups);
        popups.Add<Oskel.UI.UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [settings.Get<Oskel.UI.UIPage>()!];
        });
        var errors = Canvas.Create("errors", ScreenOrder.Errors, parent).Object;
        ErrorScreens.Build(errors);
        LinkNote.Build(errors);
        HousePaper.Build(errors);
        var quit = QuitGamePopup.Build(Canvas.Create("quit", ScreenOrder.Errors, parent).Object);
        pages.quitGamePopup = quit.thisPopup;
        return new StartUpScreens(loading, settings, privacy, downloads, quit, pages);
    }
}
