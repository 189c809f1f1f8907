namespace Vantor.SettingsData;

/// <summary>Settings for all ads: banners, rewarded ads and interstitials.</summary>
public class GlobalAdsData : BaseData
{
    public BannerConfig? bannerConfig;
    public List<RewardedAdConfig> adControlConfig = [];
    public GlobalInterstitialConfig globalInterstitialConfig = new();
    public List<InterstitialLocationConfig> interstitialLocations = [];

    public RewardedAdConfig? GetConfigForLocation(string adLocation) => adControlConfig.Find(config => config.id == adLocation);

    /// <summary>Returns the player level from which interstitials are shown, or int.MaxValue if no location has any.</summary>
    public int GetLowestLevelForInterstitial()
    {
        var lowest = int.MaxValue;
        foreach (var way in interstitialLocations)
            lowest = Math.Min(lowest, way.minimumLevel);
        return lowest;
    }
}

public class BannerConfig
{
    public string id = "";
    public bool active;
    public BannerPosition position;
}

/// <summary>Where on the screen a banner stands.</summary>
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

/// <summary>A change of screens at which an interstitial may be shown. fromScreen is empty if no popup was open, toScreen is empty if a popup closes.</summary>
public class InterstitialLocationConfig
{
    public string id = "";
    public bool active;
    public int minimumLevel;
    public string fromScreen = "";
    public string toScreen = "";
    public float probability;
}
