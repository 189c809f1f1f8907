namespace Tests.Game.App;

/// <summary>Checks that the texts and panels of every start screen fit, in every language and on screens of several shapes.</summary>
public sealed class StartScreenLayoutTests : StartScreenTest
{
    /// <summary>How much a text may be reduced so that it fits.</summary>
    const float MinTextScale = 0.8f;

    static readonly GameEvent[] screenEvents =
    [
        new TriggerOpenPopup(PopupSettings.PageName), new TriggerSignInSelection(isFirstSignOn: true, "Alexandra Wintergarten"),
        new TriggerSignInError(failedToLinkAccount: false, failedToSignIn: true), new TriggerSignInError(failedToLinkAccount: true, failedToSignIn: false),
        new TriggerPrivacyPopup(isFirstTimePopup: true), new TriggerPrivacyPopup(isFirstTimePopup: false),
        new TriggerPlayerDisconnected(500, "The answer can't be read"),
        new TriggerNoInternetError(), new TriggerServerMaintenance("2026-12-24 18:30"), new TriggerServerMaintenance(), new TriggerServerVersionLock(),
    ];

    public static TheoryData<string, int, int> LanguagesAndScreenSizes
    {
        get
        {
            var all = new TheoryData<string, int, int>();
            foreach (var language in StringTables.Languages)
                foreach (var (width, height) in new[] { (1280, 720), (1024, 768), (1920, 1080), (720, 1280) })
                    all.Add(language, width, height);
            return all;
        }
    }

    [Theory]
    [MemberData(nameof(LanguagesAndScreenSizes))]
    public void Start_screens_fit_in_every_language_and_screen_size(string language, int width, int height)
    {
        // the settings show this id, which is as long as that of a real player
        GameData.Player.id = "5f0c2a9e-0d1b-4c57-9f63-2f5a1f0b7c11";
        StringTables.Language = language;
        World.Ui.ScreenSizeInPixels = new(width, height);

        // most screens open when the game sends their event
        foreach (var screenEvent in screenEvents)
            CheckScreenFits(screenEvent.ToString(), () => Send(screenEvent));

        // the others open in different ways
        CheckScreenFits("damaged data and the question about a new town", OpenQuestionAboutNewTown);
        CheckScreenFits("quit", () => Screens.quitGamePopup.thisPopup.SetPageEnableStatus(true));
        CheckScreenFits("download", () => Screens.downloadScreens.permissionPopup.EnablePopup(true));
        CheckScreenFits("explanation of the consent form", static () => Kicmp.RequestLaunchWarmupConsentInformation(continueAction: static () => { }));
    }

    /// <summary>Shows the error message about damaged data, and presses its button for a new town, which opens a question above the message.</summary>
    void OpenQuestionAboutNewTown()
    {
        Send(new TriggerPlayerDisconnected((int)StorageError.Damaged, "/home/ada/.local/share/Vantor/server/players.db"));
        var newTownButton = World.Scenes.FindObject(nameof(UINetworkError))!.Get<UINetworkError>()!.newTownButton!;
        newTownButton.Object.SetActive(true);
        newTownButton.Click();
    }

    /// <summary>Opens a page, checks that all panels and texts on the screen fit, and closes the page.</summary>
    void CheckScreenFits(string pageName, Action openPage)
    {
        openPage();
        StepWorld(40);

        // each page has at least one panel
        var panels = FindOnScreen<BoxGraphic>().FindAll(static shape => shape.Object.Name == "panel");
        Assert.True(panels.Count > 0, $"{pageName} is not seen");
        foreach (var panel in panels)
            AssertIsOnScreen(pageName, panel);

        foreach (var text in FindOnScreen<Text>().FindAll(static text => text.Content.Length > 0))
            AssertTextFits(pageName, text);

        // closes the page, which is hidden by one of these transitions
        foreach (var transition in World.Scenes.FindAll<Oskel.Transition.GroupTransition>())
            transition.SetState(doEnable: false);
    }

    List<T> FindOnScreen<T>() where T : Graphic => [.. World.Ui.Canvases.SelectMany(static canvas => canvas.Object.GetAllInBranch<T>())];

    void AssertIsOnScreen(string pageName, BoxGraphic panel)
    {
        var bounds = panel.Rect.WorldBounds;
        var screenSize = World.Ui.ScreenSizeInPixels;
        var isOnScreen = bounds.Min is { X: >= 0, Y: >= 0 } && bounds.Max.X <= screenSize.X && bounds.Max.Y <= screenSize.Y;
        Assert.True(isOnScreen, $"{pageName}: the panel is cut off, {bounds}");
    }

    static void AssertTextFits(string pageName, Text text)
    {
        var layout = text.Layout;
        var isLegible = layout.FontSizeMultiplier >= MinTextScale;
        var isCutOff = layout.Runs[^1].Letters.EndsWith('…');

        // allows small differences, which nobody sees
        var isInside = layout.Size.X <= text.Rect.Width + 1 && layout.Size.Y <= text.Rect.Height + 4;
        Assert.True(isLegible && !isCutOff && isInside,
            $"{pageName}: \"{text.Content}\" does not fit: {layout.Size} in {text.Rect.Size}, scale {layout.FontSizeMultiplier}");
    }
}
