namespace Vantor.Databases;

/// <summary>Joins the three sections about ads into one record.</summary>
public class DatabaseAdsScriptable : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
{
    /// <summary>Keeps the stored record, whatever the server sends.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? Settings { private get; set; }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => Settings?.Get<SettingsGlobalAdsScriptable>().Initialize();

    public void InitializeFromRemote(BannerConfig? bannerConfig, List<RewardedAdConfig>? rewardedAdConfigs, GlobalAdsData? interstitialConfig)
    {
        if (useLocalSettings || interstitialConfig is null)
            InitializeFromLocal();
        else
            Settings?.Get<SettingsGlobalAdsScriptable>().Initialize(Join(bannerConfig, rewardedAdConfigs, interstitialConfig));
    }

    internal static GlobalAdsData Join(BannerConfig? banner, List<RewardedAdConfig>? rewarded, GlobalAdsData interstitials) => new()
    {
        bannerConfig = banner,
        adControlConfig = rewarded ?? [],
        globalInterstitialConfig = interstitials.globalInterstitialConfig,
        interstitialLocations = interstitials.interstitialLocations,
    };
}
