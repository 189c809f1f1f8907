namespace Vantor;

/// <summary>The names of the HTTP headers that client and server use.</summary>
public static class RequestHeaders
{
    public const string ContentType = "content-type";
    public const string BundleId = "x-kindra-bundle-id";
    public const string UserToken = "x-kindra-game-user-id-token";
    public const string GameVersion = "x-kindra-game-version";
    public const string Segment = "x-kindra-ab-segment";
    public const string ClientGroups = "x-kindra-client-groups";

    /// <summary>The id of a request. It stays the same if the request is repeated, so that the server executes it only once.</summary>
    public const string RequestId = "x-kindra-request-id";

    /// <summary>The key that staff need for their own operations.</summary>
    public const string StaffKey = "x-kindra-staff-key";
}
