namespace Vantor.UI;

/// <summary>The screens that are available during the whole game: loading screens, sign-in, privacy, settings, errors and the quit popup.</summary>
public sealed record StartUpScreens(UILoadingScreen loadingScreen, PopupSettings settingsPopup,
    PrivacyPolicyPopup privacyPopup, DownloadScreens downloadScreens,
    QuitGamePopup quitGamePopup, PagesController pagesController)
{
    /// <summary>Creates all these screens. At first, only the full loading screen is visible.</summary>
    /// <param name="parent">The parent of the screens; null adds them to the scene directly.</param>
    public static StartUpScreens CreateScreens(SceneObject? parent)
    {
        var pages = new SceneObject("pages", parent).Add<PagesController>();
        var loading = LoadingOverlayFactory.CreateLoadingScreen(parent);

        // shows the loading screen from the first frame on, because the initialisation of the game requests it only later
        loading.dictionaryLoadingScreen[UILoadingScreen.LoadingScreenType.FULL_SCREEN].baseTransition.SetState(doEnable: true);
        SceneLoading.SceneLoadingInfoView.Build(parent);

        var popups = Canvas.Create("start popups", CanvasSortOrder.Popups, parent).Object;
        var settings = PopupSettings.Build(popups);
        FirstSignOnUI.Build(popups);
        var privacy = PrivacyPolicyPopup.Build(popups);
        KicmpWarmupPopup.Build(popups);
        var downloads = DownloadScreens.Build(popups);
        AddSettingsController(popups, settings);
        AddMessages(parent);

        // the back key opens this popup
        var quitCanvas = Canvas.Create("quit", CanvasSortOrder.Errors, parent);
        var quit = QuitGamePopup.Build(quitCanvas.Object);
        pages.quitGamePopup = quit.thisPopup;
        return new StartUpScreens(loading, settings, privacy, downloads, quit, pages);
    }

    /// <summary>Adds the screens that can appear above all others: error messages, documents, and a note that a link was copied.</summary>
    static void AddMessages(SceneObject? parent)
    {
        var layer = Canvas.Create("errors", CanvasSortOrder.Errors, parent).Object;
        ErrorScreenFactory.AddErrorScreens(layer);
        CopiedLinkMessage.Build(layer);
        DocumentPopup.Build(layer);
    }

    /// <summary>Lets <see cref="TriggerOpenPopup"/> open the settings. The other popups don't open with this event.</summary>
    static void AddSettingsController(SceneObject popups, PopupSettings settings) => popups.Add<Oskel.UI.UIPopupsController>(controller =>
    {
        controller.listenToGlobalEvents = true;
        controller.controlledPages = [settings.Get<Oskel.UI.UIPage>()!];
    });
}
