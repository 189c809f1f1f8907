namespace Tests.Game.App;

public sealed class PrivacyTests : StartScreenTest
{
    /// <summary>Starts the step of the game's start that waits for the player's answer. Returns its status.</summary>
    InitializedSystemData StartPrivacySystem()
    {
        var status = new RuntimeSystemInitializedScriptable("privacy");
        new SceneObject("privacy system").Add<PrivacyPolicyInitializationController>(system => system.initializationState = status);
        StepWorld(30);
        return status.Data;
    }

    [Fact]
    public void First_start_waits_until_the_player_continues_from_the_privacy_popup()
    {
        // the popup has no button that closes it
        var system = StartPrivacySystem();
        Assert.True(IsVisible("privacy_continue"));
        Assert.False(IsVisible("privacy_agree"));
        Assert.False(IsVisible("close"));

        // a tap outside the popup must not close it either
        StepWorld(200);
        Tap(new Vector2(20, 360));
        StepWorld(30);
        Assert.True(IsVisible("privacy_continue"));
        Assert.False(system.hasCompletedInitialization);
    }

    /// <param name="status">Whether the player must answer a consent form.</param>
    /// <param name="updateFault">What goes wrong when the game asks for this status. Null if nothing does.</param>
    /// <param name="formFault">What goes wrong when the form opens. Null if nothing does.</param>
    /// <param name="showsForm">Whether the game tries to open the form.</param>
    [Theory]
    [InlineData(ConsentStatus.NotRequired, null, null, false)]
    [InlineData(ConsentStatus.Obtained, null, null, false)]
    [InlineData(ConsentStatus.Required, "no answer", null, false)]
    [InlineData(ConsentStatus.Required, "breaks off", null, false)]
    [InlineData(ConsentStatus.Required, null, null, true)]
    [InlineData(ConsentStatus.Unknown, null, "no form", true)]
    [InlineData(ConsentStatus.Required, null, "breaks off", true)]
    public void First_start_continues_after_the_privacy_popup_despite_consent_errors(ConsentStatus status,
        string? updateFault, string? formFault, bool showsForm)
    {
        var service = new FakeConsentService(status, updateFault, formFault);
        Kicmp.ConsentService = service;
        var system = StartPrivacySystem();

        // the second call must be ignored, as after a double tap
        Tap("privacy_continue");
        Screens.privacyPopup.TryOpenCMPFlow();
        StepWorld(40);

        // a popup explains the consent form before it opens
        Assert.Equal(showsForm, IsVisible("warmup_continue"));
        if (showsForm)
            Press("warmup_continue");
        StepWorld(30);
        Assert.Equal(1, service.UpdateCount);
        Assert.Equal(showsForm ? 1 : 0, service.FormCount);

        // the start must continue, whatever the consent service has answered
        Assert.True(GameData.PlayerConfigs.hasSawPrivacyPopup);
        Assert.True(GameData.PlayerConfigs.hasAcceptedPrivacy);
        Assert.True(system.hasSuccessfullyInitialized);
        Assert.False(IsVisible("privacy_continue"));
        Assert.False(IsVisible("warmup_continue"));
        Assert.Null(Kicmp.consentHandler);
    }

    [Fact]
    public void Start_shows_no_privacy_popup_to_a_player_who_has_already_seen_it()
    {
        GameData.PlayerConfigs.hasSawPrivacyPopup = true;
        Assert.True(StartPrivacySystem().hasSuccessfullyInitialized);
        Assert.False(IsVisible("privacy_continue"));
    }

    /// <summary>Opens the popup once more, for a player who has already seen it.</summary>
    /// <returns>A list of the events that the game sends when the popup closes.</returns>
    List<OnChangedPrivacy> ReopenPrivacyPopup()
    {
        GameData.PlayerConfigs.hasSawPrivacyPopup = true;
        var closingEvents = RecordEvents<OnChangedPrivacy>();
        Send(new TriggerPrivacyPopup(isFirstTimePopup: false));
        return closingEvents;
    }

    [Fact]
    public void Escape_closes_an_opened_document_first_and_then_the_privacy_popup()
    {
        var closingEvents = ReopenPrivacyPopup();
        var document = World.Scenes.Find<DocumentPopup>()!;
        foreach (var button in (string[])["terms", "privacy_policy"])
        {
            Press(button);
            Assert.True(document.IsOpen);
            Press(Key.Escape);
            Assert.False(document.IsOpen);
        }

        // the player hasn't accepted the policy
        Press(Key.Escape);
        Assert.Single(closingEvents);
        Assert.False(GameData.PlayerConfigs.hasAcceptedPrivacy);

        // when the popup opens again, the player must still be able to accept it
        Send(new TriggerPrivacyPopup(isFirstTimePopup: false));
        Press(Key.Enter);
        Assert.True(GameData.PlayerConfigs.hasAcceptedPrivacy);
    }

    [Fact]
    public void Enter_accepts_and_closes_a_reopened_privacy_popup()
    {
        var closingEvents = ReopenPrivacyPopup();
        Press(Key.Enter);
        Assert.True(GameData.PlayerConfigs.hasAcceptedPrivacy);
        Assert.Single(closingEvents);
        Assert.False(IsVisible("privacy_agree"));
    }

    [Fact]
    public void Consent_form_opens_directly_if_there_is_no_warm_up_screen()
    {
        // this popup normally explains the consent form before it opens
        var warmUpScreen = World.Scenes.FindObject("KicmpWarmupPopup")!;
        warmUpScreen.Destroy();

        var service = new FakeConsentService(ConsentStatus.Unknown, updateFault: null, formFault: null);
        Kicmp.ConsentService = service;

        // the form opens when the player continues from the privacy popup
        Send(new TriggerPrivacyPopup());
        Press("privacy_continue");
        StepWorld(30);
        Assert.Equal(1, service.FormCount);
        Assert.True(GameData.PlayerConfigs.hasAcceptedPrivacy);

        // a request without a handler for the player's answer must fail at once
        Assert.Throws<ArgumentNullException>(static () => Kicmp.RequestLaunchCompleteConsentInformation(consentHandler: null!));
    }

    /// <summary>A consent service for tests, which returns fixed results and counts its calls. With the fault "breaks off", an operation throws an
    /// exception instead of returning an error message.</summary>
    sealed class FakeConsentService(ConsentStatus status, string? updateFault, string? formFault) : IConsentService
    {
        public int UpdateCount, FormCount;

        public ConsentStatus Status => status;
        public PrivacyOptionsRequirement PrivacyOptionsStatus => PrivacyOptionsRequirement.Required;

        public async Task<string?> UpdateRequirementsAndGetError(bool isUnderAge)
        {
            UpdateCount++;
            await Wait.Seconds(0.2f);
            return updateFault == "breaks off" ? throw new IOException(updateFault) : updateFault;
        }

        public async Task<string?> ShowRequiredFormAndGetError()
        {
            FormCount++;
            await Wait.Seconds(0.2f);
            return formFault == "breaks off" ? throw new IOException(formFault) : formFault;
        }
    }
}
