namespace Tests.Game.App;

public sealed class PrivacyTests : StartScreenTest
{
    /// <summary>A consent service for tests, which returns fixed results and counts its calls.</summary>
    sealed class Service(ConsentStatus status, string? updateFault, string? formFault) : IConsentService
    {
        public int Updates, Forms;

        public ConsentStatus Status => status;
        public PrivacyOptionsRequirement PrivacyOptions => PrivacyOptionsRequirement.Required;

        public async Task<string?> UpdateInformation(bool isUnderAge)
        {
            Updates++;
            await Wait.Seconds(0.2f);
            return updateFault == "breaks off" ? throw new IOException(updateFault) : updateFault;
        }

        public async Task<string?> ShowFormIfRequired()
        {
            Forms++;
            await Wait.Seconds(0.2f);
            return formFault == "breaks off" ? throw new IOException(formFault) : formFault;
        }
    }

    static PlayerConfigs configs => DataContainers.Get<RuntimePlayerConfigsScriptable>().Data;

    InitializedSystemData StartSystem()
    {
        var status = new RuntimeSystemInitializedScriptable("privacy");
        new SceneObject("privacy system").Add<PrivacyPolicyInitializationController>(system => system.initializationState = status);
        Step(30);
        return status.Data;
    }

    [Theory]
    [InlineData(ConsentStatus.NotRequired, null, null, false)]
    [InlineData(ConsentStatus.Obtained, null, null, false)]
    [InlineData(ConsentStatus.Required, "no answer", null, false)]
    [InlineData(ConsentStatus.Required, "breaks off", null, false)]
    [InlineData(ConsentStatus.Required, null, null, true)]
    [InlineData(ConsentStatus.Unknown, null, "no form", true)]
    [InlineData(ConsentStatus.Required, null, "breaks off", true)]
    public void The_first_start_waits_for_the_player_and_goes_on_whatever_the_service_does(ConsentStatus status,
        string? updateFault, string? formFault, bool showsForm)
    {
        var service = new Service(status, updateFault, formFault);
        Kicmp.Service = service;
        var system = StartSystem();
        Assert.True(IsSeen("privacy_continue") && !IsSeen("privacy_agree") && !IsSeen("close"));
        Step(200);
        // taps outside the popup, which must not close it, because it has no close button either
        Tap(new Vector2(20, 360));
        Step(30);
        Assert.True(IsSeen("privacy_continue") && !system.hasCompletedInitialization);
        Tap("privacy_continue");
        Screens.privacy.TryOpenCMPFlow();
        Step(40);
        Assert.Equal(showsForm, IsSeen("warmup_continue"));
        if (showsForm)
            Press("warmup_continue");
        Step(30);
        Assert.Equal((1, showsForm ? 1 : 0), (service.Updates, service.Forms));
        Assert.True(configs is { hasSawPrivacyPopup: true, hasAcceptedPrivacy: true });
        Assert.True(system.hasSuccessfullyInitialized);
        Assert.False(IsSeen("privacy_continue") || IsSeen("warmup_continue"));
        Assert.Null(Kicmp.consentHandler);
    }

    [Fact]
    public void Later_starts_ask_nothing_and_the_options_show_it_again()
    {
        configs.hasSawPrivacyPopup = true;
        Assert.True(StartSystem().hasSuccessfullyInitialized);
        Assert.False(IsSeen("privacy_agree"));
        var closed = Hear<OnChangedPrivacy>();
        Send(new TriggerPrivacyPopup(isFirstTimePopup: false));
        var paper = World.Scenes.Find<DocumentPopup>()!;
        foreach (var name in (string[])["terms", "privacy_policy"])
        {
            Press(name);
            Assert.True(paper.IsOpen);
            Press(Key.Escape);
            Assert.False(paper.IsOpen);
        }
        Press(Key.Escape);
        Assert.False(configs.hasAcceptedPrivacy);
        Send(new TriggerPrivacyPopup(isFirstTimePopup: false));
        Press(Key.Enter);
        Assert.True(configs.hasAcceptedPrivacy);
        Assert.Equal(2, closed.Count);
        Assert.False(IsSeen("privacy_agree"));
    }

    [Fact]
    public void Without_a_warm_up_screen_the_form_comes_at_once()
    {
        World.Scenes.FindObject("KicmpWarmupPopup")!.Destroy();
        var service = new Service(ConsentStatus.Unknown, null, null);
        Kicmp.Service = service;
        Send(new TriggerPrivacyPopup());
        Press("privacy_continue");
        Step(30);
        Assert.Equal(1, service.Forms);
        Assert.True(configs.hasAcceptedPrivacy);
        Assert.Throws<ArgumentNullException>(static () => Kicmp.RequestLaunchCompleteConsentInformation(null!));
    }
}
