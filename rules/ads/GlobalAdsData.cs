namespace Vantor.SettingsData;

/// <summary>Settings for all ads: banners, rewarded ads and interstitials.</summary>
public class GlobalAdsData : BaseData
{
    public BannerConfig? bannerConfig;
    public List<RewardedAdConfig> adControlConfig = [];
    public GlobalInterstitialConfig globalInterstitialConfig = new();
    public List<InterstitialLocationConfig> interstitialLocations = [];

    public RewardedAdConfig? GetConfigForLocation(string adLocation) => adControlConfig.Find(config => config.id == adLocation);

    /// <summary>Returns the player level from which interstitials are shown between two screens, or int.MaxValue if they never are.</summary>
    public int GetLowestLevelForInterstitial()
    {
        var lowest = int.MaxValue;
        foreach (var location in interstitialLocations)
            lowest = Math.Min(lowest, location.minimumLevel);
        return lowest;
    }
}

public class BannerConfig
{
    public string id = "";
    public bool active;
    public BannerPosition position;
}

/// <summary>The position of a banner ad on the screen.</summary>
public enum BannerPosition
{
    TopLeft = 0,
    TopCenter = 1,
    TopRight = 2,
    Centered = 3,
    CenterLeft = 4,
    CenterRight = 5,
    BottomLeft = 6,
    BottomCenter = 7,
    BottomRight = 8,
}

/// <summary>General settings for interstitials, the ads that are shown between two screens.</summary>
public class GlobalInterstitialConfig
{
    public bool active;
    public float firstInterstitialDelayInMinutes;
    public float cooldownInMinutes;
    public bool offerRemoveAdsPurchase;
    public string offerRemoveAdsStoreItemId = "";
}

/// <summary>A change from one page or popup to another at which an interstitial ad may be shown. fromScreen and toScreen are their names.
/// If a popup opens over a page, fromScreen is empty. If a popup closes, toScreen is empty.</summary>
public class InterstitialLocationConfig
{
    public string id = "";
    public bool active;
    public int minimumLevel;
    public string fromScreen = "";
    public string toScreen = "";
    public float probability;
}
