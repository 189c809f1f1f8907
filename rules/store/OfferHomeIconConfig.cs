namespace Vantor.SettingsData;

/// <summary>The icon of an offer on the home screen. The offer with the highest priority is shown first.</summary>
public class OfferHomeIconConfig
{
    public bool enabled;
    public StoreSettings.BannerIcon iconStyle;
    public int priority;
}
