namespace Vantor;

/// <summary>
/// Requests ads when the player changes between certain pages. Keeps a minimum time between two ads, and shows none after the player has paid to remove them.
/// </summary>
public sealed class InterstitialController : Component
{
    const string NoPopup = "";

    readonly Listeners listeners = new();
    string currentPage = "", currentPopup = NoPopup;

    static GlobalAdsData AdSettings => GameData.Get<SettingsGlobalAdsScriptable>().Data;

    protected override void OnCreated()
    {
        GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.firstInterstitialDelayInMinutes);
        listeners
            .Add<TriggerChangePage>(change => RequestAdForChange(ref currentPage, change.pageState))
            .Add<TriggerOpenPopup>(open => RequestAdForChange(ref currentPopup, open.targetPopup))
            .Add<TriggerClosePopup>(_ => RequestAdForChange(ref currentPopup, NoPopup))
            .Add<OnShowAdEnd>(RestartTimerAfterAd);
    }

    /// <summary>Delays the next ad between screens. Ads with a reward count, too.</summary>
    static void RestartTimerAfterAd(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.cooldownInMinutes);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (GameData.AdsState.currentInterstitialTimer > 0)
            GameData.AdsState.currentInterstitialTimer -= World.Time.DeltaSeconds;
    }

    /// <summary>Remembers the new page or popup, and requests an ad if one belongs to this change.</summary>
    /// <param name="currentName">The field with the name of the current page, or the one with the name of the current popup.</param>
    void RequestAdForChange(ref string currentName, string nextName)
    {
        var previousName = currentName;
        currentName = nextName;
        RequestAdIfDue(previousName, nextName);
    }

    /// <summary>Requests an ad if the settings have one for the change between these two screens. Chance decides whether it is shown.</summary>
    public void RequestAdIfDue(string fromScreen, string toScreen)
    {
        var areAdsActive = AdSettings.globalInterstitialConfig.active && !GameData.Wallet.hasDisabledInterstitials;
        var isTooEarly = GameData.AdsState.currentInterstitialTimer > 0;
        if (!areAdsActive || isTooEarly)
            return;

        var location = AdSettings.interstitialLocations.Find(location => location.fromScreen == fromScreen && location.toScreen == toScreen);
        if (location is null || !location.active)
            return;

        var hasRequiredLevel = GameData.PlayerStatus.level >= location.minimumLevel;
        if (!hasRequiredLevel)
            return;

        var isChosen = World.Random.NextSingle() <= location.probability;
        if (!isChosen)
            return;

        GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.cooldownInMinutes);
        Send(new TriggerShowAd(AdType.INTERSTITIAL, location.id));
    }
}
