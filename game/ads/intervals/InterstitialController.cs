namespace Vantor;

/// <summary>
/// Requests ads when the player changes between certain pages. Keeps a minimum time between two ads, and shows none after the player has paid to remove them.
/// </summary>
public sealed class InterstitialController : Component
{
    readonly Listeners listeners = new();
    string currentPage = "", currentPopup = "";

    static GlobalAdsData AdSettings => GameData.Get<SettingsGlobalAdsScriptable>().Data;

    protected override void OnCreated()
    {
        GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.firstInterstitialDelayInMinutes);
        listeners
            .Add<TriggerChangePage>(change => ChangePage(ref currentPage, change.pageState))
            .Add<TriggerOpenPopup>(open => ChangePage(ref currentPopup, open.targetPopup))
            .Add<TriggerClosePopup>(_ => ChangePage(ref currentPopup, ""))
            .Add<OnShowAdEnd>(end =>
            {
                if (end.isWatchedUntilEnd)
                    GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.cooldownInMinutes);
            });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (GameData.AdsState.currentInterstitialTimer > 0)
            GameData.AdsState.currentInterstitialTimer -= World.Time.DeltaSeconds;
    }

    void ChangePage(ref string currentName, string nextName)
    {
        var previousName = currentName;
        currentName = nextName;
        RequestAdIfDue(previousName, nextName);
    }

    public void RequestAdIfDue(string fromScreen, string toScreen)
    {
        if (GameData.AdsState.currentInterstitialTimer > 0 || !AdSettings.globalInterstitialConfig.active
            || GameData.Wallet.hasDisabledInterstitials)
            return;

        var location = AdSettings.interstitialLocations.Find(location => location.fromScreen == fromScreen && location.toScreen == toScreen);
        if (location is not { active: true }
            || GameData.PlayerStatus.level < location.minimumLevel || World.Random.NextSingle() > location.probability)
            return;

        GameData.AdsState.ResetTimer(AdSettings.globalInterstitialConfig.cooldownInMinutes);
        Send(new TriggerShowAd(AdType.INTERSTITIAL, location.id));
    }
}
