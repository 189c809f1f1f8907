namespace Vantor.Databases;

/// <summary>Joins the server's settings for banners, rewarded ads and interstitials into one <see cref="GlobalAdsData" />.</summary>
public class DatabaseAdsScriptable : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
{
    /// <summary>True to use the settings stored with the game, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? ParentSettings { private get; set; }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => ParentSettings?.Get<SettingsGlobalAdsScriptable>().Initialize();

    public void InitializeFromRemote(BannerConfig? bannerConfig, List<RewardedAdConfig>? rewardedAdConfigs, GlobalAdsData? interstitialConfig)
    {
        if (useLocalSettings || interstitialConfig is null)
            InitializeFromLocal();
        else
            ParentSettings?.Get<SettingsGlobalAdsScriptable>().Initialize(JoinSettings(bannerConfig, rewardedAdConfigs, interstitialConfig));
    }

    internal static GlobalAdsData JoinSettings(BannerConfig? banner, List<RewardedAdConfig>? rewarded, GlobalAdsData interstitials) => new()
    {
        bannerConfig = banner,
        adControlConfig = rewarded ?? [],
        globalInterstitialConfig = interstitials.globalInterstitialConfig,
        interstitialLocations = interstitials.interstitialLocations,
    };
}
