namespace Vantor.Utils;

/// <summary>Tells whether advertisers may track the player. Desktop systems don't ask the player for this permission, so it always counts as granted.</summary>
public static class IdfaHelper
{
    public static bool NeedTriggerIDFAPopup() => false;

    public static bool HasAcceptedIDFATrack() => true;

    public static void TriggerIDFAPopup() { }
}
