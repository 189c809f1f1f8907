namespace Vantor.SettingsData;

/// <summary>An offer's icon on the home screen; the highest priority comes first.</summary>
public class OfferHomeIconConfig
{
    public bool enabled;
    public StoreSettings.BannerIcon iconStyle;
    public int priority;
}
