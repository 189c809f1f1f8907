namespace Vantor.Utils;

/// <summary>Permission to be tracked by advertisers. This platform doesn't require one.</summary>
public static class IdfaHelper
{
    public static bool NeedTriggerIDFAPopup() => false;

    public static bool HasAcceptedIDFATrack() => true;

    public static void TriggerIDFAPopup() { }
}
