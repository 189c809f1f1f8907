using static Vantor.SignOnController;

namespace Tests.Game.App;

public sealed class StartUpScreensTests : StartScreenTest
{
    /// <summary>The name of the button on the error screen that restarts the game.</summary>
    const string RestartButton = "again";

    void OpenSettings() => Send(new TriggerOpenPopup(PopupSettings.PageName));

    [Fact]
    public void Press_on_a_tile_of_the_settings_switches_its_setting_off_or_on()
    {
        // all settings are switched on at first; one press on each tile switches them off
        NotificationPermission.SetNotificationsEnabled(true);
        OpenSettings();
        foreach (var tile in new[] { "settings_sound", "settings_music", "settings_ambience", "settings_notifications" })
            Press(tile);
        var settings = GameData.PlayerConfigs;
        Assert.False(settings.enabledSound);
        Assert.False(settings.enabledMusic);
        Assert.False(settings.enabledAmbience);
        Assert.False(settings.acceptPushNotifications);

        // a second press switches the music on again
        Press("settings_music");
        Assert.True(GameData.PlayerConfigs.enabledMusic);
        Assert.True(Screens.settingsPopup.soundOff.IsActiveInHierarchy);
        Assert.False(Screens.settingsPopup.musicOff.IsActiveInHierarchy);
    }

    [Fact]
    public void Escape_closes_the_settings_and_then_opens_and_closes_the_quit_popup()
    {
        OpenSettings();
        Press(Key.Escape);
        Assert.False(IsVisible("settings_sound"));
        Press(Key.Escape);
        Assert.True(IsVisible("quit_leave"));
        Press(Key.Escape);
        Assert.False(IsVisible("quit_leave"));
    }

    [Fact]
    public void Only_the_button_of_the_quit_popup_ends_the_game()
    {
        // the Enter key must close the quit popup without ending the game
        Press(Key.Escape);
        Press(Key.Enter);
        Assert.False(IsVisible("quit_leave"));
        Assert.False(World.IsEndRequested);

        Press(Key.Escape);
        var quitEvents = RecordEvents<WillQuitGame>();
        Press("quit_leave");
        Assert.Single(quitEvents);
        Assert.True(World.IsEndRequested);
    }

    [Fact]
    public void Language_buttons_wrap_around_and_translate_the_open_popup()
    {
        // English is the first language, German the last one
        var settings = Screens.settingsPopup;
        settings.languagesLocales = ["en", "fr", "es", "it", "pt", "nl", "pl", "de"];
        OpenSettings();
        Assert.Equal("en", ChangeLanguage("de", settings.ChangeToNextLanguage));
        Assert.Equal("de", ChangeLanguage("en", settings.ChangeToPreviousLanguage));

        // the open popup must be translated at once
        Assert.Equal("Einstellungen", World.Scenes.FindObject("PopupSettings")!.Find("title")!.Get<Text>()!.Content);
        Assert.StartsWith("Spieler-ID: ", settings.userIdText.Content);

        // an unknown language counts as the first one
        Assert.Equal("fr", ChangeLanguage("unknown", settings.ChangeToNextLanguage));

        string ChangeLanguage(string oldLanguage, Action changeLanguage)
        {
            GameData.PlayerConfigs.languageCode = oldLanguage;
            changeLanguage();
            StepWorld(20);
            return GameData.PlayerConfigs.languageCode;
        }
    }

    [Fact]
    public void Language_button_ignores_the_second_of_two_quick_taps()
    {
        Screens.settingsPopup.languagesLocales = ["en", "fr", "es"];
        GameData.PlayerConfigs.languageCode = "en";
        OpenSettings();
        Tap("right");
        Tap("right");
        Assert.Equal("fr", GameData.PlayerConfigs.languageCode);

        // after a short time, the button works again
        StepWorld(20);
        Tap("right");
        Assert.Equal("es", GameData.PlayerConfigs.languageCode);
    }

    [Fact]
    public void A_guest_can_link_an_account_once()
    {
        StoreSignIn(SignOnType.ANONYMOUS);
        var signIns = RecordEvents<TriggerStartSignInProcess>();

        // a guest sees the button, which links the account of the platform
        OpenSettings();
        Press("settings_link");
        Assert.Equal([new(SignOnType.GOOGLE_PLAY, shouldTryLinkingAccount: true)], signIns);

        // the button must disappear when the account is linked
        StoreSignIn(SignOnType.GOOGLE_PLAY);
        Send(new OnSignOnProcessCompleted());
        Assert.False(IsVisible("settings_link"));

        static void StoreSignIn(SignOnType type) =>
            PlayerPrefs.SetObject("DidFirstSignOn", new LocalSave { didFirstLogin = true, currentSignOnType = type });
    }

    [Fact]
    public void First_sign_in_offers_guest_and_platform_account()
    {
        var signIns = RecordEvents<TriggerStartSignInProcess>();

        // the popup must not open if the player has signed in before
        Send(new TriggerSignInSelection(isFirstSignOn: false));
        Assert.False(IsVisible("guest"));

        // otherwise it must open, and name the existing account on its button
        Send(new TriggerSignInSelection(isFirstSignOn: true, existingAccountName: "Ada"));
        Assert.Contains("Ada", World.Scenes.FindObject("sign_in_account")!.GetInBranch<Text>()!.Content);

        // plays as a guest, which must close the popup
        Press("guest");
        Assert.False(IsVisible("guest"));

        // opens the popup once more, and chooses the account
        Send(new TriggerSignInSelection(isFirstSignOn: true));
        Press("sign_in_account");

        // each choice must have started a sign-in of its kind
        Assert.Equal([SignOnType.ANONYMOUS, SignOnType.GOOGLE_PLAY], signIns.Select(static signIn => signIn.desiredType));
    }

    static TriggerSignInError CreateLinkError() => new(failedToLinkAccount: true, failedToSignIn: false);

    static TriggerSignInError CreateSignInError() => new(failedToLinkAccount: false, failedToSignIn: true);

    [Fact]
    public void Failed_linking_of_an_account_can_be_closed_or_repeated()
    {
        var restarts = RecordEvents<TriggerLoadScene>();

        // the popup shows the other error first, and must then replace its content
        Send(CreateSignInError());
        Press("try_again");
        Send(CreateLinkError());
        Press("generic_ok");
        Assert.False(IsVisible("generic_ok"));

        // the Escape key does the same as this button
        Send(CreateLinkError());
        Press(Key.Escape);
        Assert.False(IsVisible("generic_ok"));

        var repeatedSignIns = RecordEvents<TriggerSignInAgain>();
        Send(CreateLinkError());
        Press("link again");
        Assert.Single(repeatedSignIns);
        Assert.False(IsVisible("link again"));
        Assert.Empty(restarts);
    }

    [Fact]
    public void Failed_sign_in_can_only_be_repeated_but_not_closed()
    {
        // the popup shows the other error first, and must then replace its content
        Send(CreateLinkError());
        Press("generic_ok");
        var repeatedSignIns = RecordEvents<TriggerSignInAgain>();
        Send(CreateSignInError());
        Assert.False(IsVisible("generic_ok"));
        Press("try_again");
        Assert.Single(repeatedSignIns);
        Assert.False(IsVisible("sign_out"));
    }

    [Fact]
    public void Signing_out_after_a_failed_sign_in_restarts_the_game()
    {
        var resets = RecordEvents<TriggerLoadScene>();
        Send(CreateSignInError());
        Press("sign_out");
        var savedSignIn = GetLoginStatusObject()!;
        Assert.True(savedSignIn.forceRefresh);
        Assert.False(savedSignIn.didFirstLogin);
        Assert.Equal("ResetScene", Assert.Single(resets).sceneName);
    }

    /// <param name="storageError">The kind of error. 500 and 404 are usual codes of web servers, which say nothing about files.</param>
    [Theory]
    [InlineData(StorageError.DiskFull, "The disk is full")]
    [InlineData(StorageError.NoAccess, "A file is locked away")]
    [InlineData(StorageError.Damaged, "Damaged data")]
    [InlineData(StorageError.InUse, "Another program is in the way")]
    [InlineData((StorageError)500, "Something went wrong")]
    [InlineData((StorageError)404, "Something went wrong")]
    [InlineData(StorageError.None, "Connection lost")]
    public void Error_screen_shows_a_matching_title_and_the_affected_file(StorageError storageError, string expectedTitle)
    {
        Send(new TriggerPlayerDisconnected((int)storageError, "/a/file"));
        var screen = World.Scenes.FindObject(nameof(UINetworkError))!.Get<UINetworkError>()!;
        Assert.Equal(expectedTitle, screen.titleText!.Content);
        Assert.EndsWith("/a/file", screen.txtError!.Content);
    }

    [Fact]
    public void Connection_error_can_be_copied_and_Enter_restarts_the_game()
    {
        var restarts = RecordEvents<TriggerLoadScene>();

        // the screen shows the second of these errors
        const string errorText = "a <b>bad</b> answer + more";
        Send(new TriggerNoInternetError());
        Send(new TriggerPlayerDisconnected(500, errorText));

        // the button must copy the text unchanged
        Press("copy");
        Assert.Equal($"Error Code: 500 \nError: {errorText}", World.Clipboard);

        // a further error must not close the help page that the player has opened
        Press("support");
        Send(new TriggerNoInternetError());
        Assert.True(World.Scenes.Find<DocumentPopup>()!.IsOpen);

        // the first press of the Enter key must only close the help page, and the second one restart the game
        Press(Key.Enter);
        Assert.Empty(restarts);
        Press(Key.Enter);
        Assert.Single(restarts);
        Assert.False(IsVisible(RestartButton));
    }

    [Fact]
    public void Restart_button_stays_usable_below_a_very_long_error_message()
    {
        var resets = RecordEvents<TriggerLoadScene>();
        Send(new TriggerPlayerDisconnected(200, string.Concat(Enumerable.Repeat("<p>Please sign in to this network</p>\n", 5000))));
        Press(RestartButton);
        Assert.Single(resets);
    }

    [Fact]
    public void Short_loading_blocks_touches_without_showing_the_waiting_screen()
    {
        var waitingScreen = World.Scenes.FindObject("waiting")!.Find("content")!.Get<CanvasGroup>()!;

        // touches must be blocked as long as the game loads, here for a third of a second
        HelperCore.StartLoading(UILoadingScreen.LoadingScreenType.MINIMAL);
        StepWorld(GameTime.StepsPerSecond / 3);
        Assert.True(AreTouchesBlocked());
        HelperCore.FinishLoading(UILoadingScreen.LoadingScreenType.MINIMAL);
        Assert.False(AreTouchesBlocked());

        // after such a short time, the waiting screen must not appear any more
        StepWorld(20);
        Assert.Equal(0, waitingScreen.Alpha);
        Assert.False(waitingScreen.Object.IsActiveSelf);

        // when the game loads for a second, the waiting screen must be visible
        HelperCore.StartLoading(UILoadingScreen.LoadingScreenType.MINIMAL);
        StepWorld(GameTime.StepsPerSecond);
        Assert.Equal(1, waitingScreen.Alpha);

        // it must disappear while the icons of new rewards fly over the screen
        var rewardCanvas = Canvas.Create("gain", sortOrder: 0);
        rewardCanvas.Object.AddIconBurst();
        StepWorld(20);
        Assert.Equal(0, waitingScreen.Alpha);

        bool AreTouchesBlocked() => World.Ui.Input.IsOverInterface(position: new(640, 600));
    }

    [Theory]
    [InlineData("18:30", "We're sweeping out the warehouse. Back around 18:30.")]
    [InlineData("", "We're sweeping out the warehouse. Please check back in a bit.")]
    public void Maintenance_screen_shows_the_end_time_if_it_is_known(string endTime, string expectedText)
    {
        Send(new TriggerServerMaintenance(endTime));
        Assert.Equal(expectedText, World.Scenes.Find<UIServerMaintenanceError>()!.textMessage!.Content);
    }

    [Fact]
    public void Outdated_version_screen_opens_the_app_store_page()
    {
        Send(new TriggerServerVersionLock());
        Press("version_button");
        Assert.Equal(["https://vantor.example/store/apps/details?id=com.vantor.game"], OpenedUrls);
        Assert.True(IsVisible("version_button"));
    }

    [Fact]
    public void Support_mail_link_contains_all_details_correctly_encoded()
    {
        var address = UserSupport.CreateMailLink(
            new(UserId: "7", FirebaseUserId: null, Version: "1.0", OSInfo: "Linux & more", DeviceModel: "a+b"), extraMessage: "50% off?");
        Assert.StartsWith($"mailto:{UserSupport.SupportEmail}?subject=Support%20-%20Vantor%203&body=%0A*%20describe%20your%20issue%20here", address);

        // the plus sign in the name of the device must be encoded, too
        Assert.DoesNotContain('+', address);

        // the decoded text must contain the special characters of all details
        Assert.EndsWith("\n-UserId: 7;\n-Firebase UserId: ;\n-Version: 1.0;\n-OS: Linux & more;\n-Device: a+b;\n\n50% off?\n",
            Uri.UnescapeDataString(address));
    }

    [Theory]
    [InlineData("https://vantor.example/terms", true)]
    [InlineData("mailto:someone@vantor.example?subject=a%20b", true)]
    [InlineData("http://vantor.example", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("--help", false)]
    [InlineData("", false)]
    public void Only_https_and_mailto_links_are_opened(string address, bool shouldOpen)
    {
        Assert.Equal(shouldOpen, GameLinks.Open(address));
        Assert.Equal(shouldOpen ? [address] : [], OpenedUrls);
    }

    [Fact]
    public void Mail_address_is_copied_if_no_program_can_open_the_link()
    {
        // the system reports that it can't open the address
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => false;
        GameLinks.Open("mailto:someone@vantor.example?subject=a%20b");
        StepWorld(30);
        Assert.Equal("someone@vantor.example", World.Clipboard);

        // a message must tell the player about it
        var copiedMessage = World.Scenes.Find<CopiedLinkMessage>()!.message;
        Assert.Contains(World.Clipboard, copiedMessage.text.Content);
        Assert.True(copiedMessage.transition.hasEntered);

        // the message must disappear by itself within ten seconds
        StepWorld(10 * GameTime.StepsPerSecond);
        Assert.False(copiedMessage.transition.hasEntered);
    }
}
