namespace Vantor;

/// <summary>The headers by which client and server tell each other about a request.</summary>
public static class RequestHeaders
{
    public const string ContentType = "content-type";
    public const string BundleId = "x-kindra-bundle-id";
    public const string UserToken = "x-kindra-game-user-id-token";
    public const string GameVersion = "x-kindra-game-version";
    public const string Segment = "x-kindra-ab-segment";
    public const string ClientGroups = "x-kindra-client-groups";

    /// <summary>The same on every repeat of a request, so that it acts once.</summary>
    public const string RequestId = "x-kindra-request-id";

    /// <summary>Opens the staff's operations.</summary>
    public const string StaffKey = "x-kindra-staff-key";
}
