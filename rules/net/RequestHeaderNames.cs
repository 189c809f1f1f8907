namespace Vantor;

/// <summary>The names of the HTTP headers that the client sends and the server reads.</summary>
public static class RequestHeaderNames
{
    public const string ContentType = "content-type";
    public const string BundleId = "x-kindra-bundle-id";
    public const string UserToken = "x-kindra-game-user-id-token";
    public const string GameVersion = "x-kindra-game-version";
    public const string AbTestSegment = "x-kindra-ab-segment";
    public const string ClientGroups = "x-kindra-client-groups";

    /// <summary>The header with the id of a request. A repeated request has the same id, so that the server executes it only once.</summary>
    public const string RequestId = "x-kindra-request-id";

    /// <summary>The header with the secret key for operations that only employees may use.</summary>
    public const string StaffKey = "x-kindra-staff-key";
}
