namespace Vantor;

/// <summary>Shows the banner ad on the map, if the settings enable it.</summary>
public sealed class BannerController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(static change => SetBannerVisible(change.pageState == MapPageNames.Map));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        SetBannerVisible(false);
    }

    static void SetBannerVisible(bool isShown)
    {
        var banner = GameData.Get<SettingsGlobalAdsScriptable>().Data.bannerConfig;
        if (banner is null || !banner.active)
            return;

        var isUnchanged = isShown == GameData.AdsState.isShowingBanner;
        if (isUnchanged)
            return;

        GameData.AdsState.isShowingBanner = isShown;
        Send(new TriggerShowAd(AdType.BANNER, banner.id, isShown));
    }
}
