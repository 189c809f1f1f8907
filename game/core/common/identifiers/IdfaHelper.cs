namespace Vantor.Utils;

/// <summary>The permission to be tracked by advertisers; this platform asks for none.</summary>
public static class IdfaHelper
{
    public static bool NeedTriggerIDFAPopup() => false;

    public static bool HasAcceptedIDFATrack() => true;

    public static void TriggerIDFAPopup() { }
}
