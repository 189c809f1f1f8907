namespace Vantor.Utils;

/// <summary>Checks and requests the player's permission for tracking by advertisers. On this platform, no permission is needed.</summary>
public static class IdfaHelper
{
    public static bool NeedTriggerIDFAPopup() => false;

    public static bool HasAcceptedIDFATrack() => true;

    public static void TriggerIDFAPopup() { }
}
