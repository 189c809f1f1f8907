namespace Vantor.SettingsData;

/// <summary>How an offer's banner looks, and how often it opens automatically.</summary>
public class OfferBannerConfig
{
    public bool enabled;
    public StoreSettings.BannerBackground backgroundVisualStyle;
    public StoreSettings.BannerCharacter characterVisualStyle;
    public StoreSettings.BannerTheme themeVisualStyle;
    public int delayToShowOnStartInSeconds;
    public int maxAutoShowRepetition;
    public int delayBetweenAutoShowOpeningsInMinutes = 60;
}
