namespace Vantor.RuntimeData;

/// <summary>A player's preferences.</summary>
public class PlayerConfigs
{
    public string languageCode = "";
    public bool hasSawPrivacyPopup;
    public bool hasAcceptedPrivacy;
    public bool hasAcceptedIDFA;
    public bool enabledSound = true;
    public bool enabledMusic = true;
    public bool enabledAmbience = true;
    public bool askedPushNotificationsNotifications;
    public bool acceptPushNotifications = true;
    public bool enabledAds = true;

    /// <summary>True if offers may open automatically when the game starts.</summary>
    public bool enabledStartOfSessionPopups = true;
}
