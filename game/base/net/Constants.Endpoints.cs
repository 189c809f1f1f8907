namespace Vantor;

public static partial class Constants
{
    public const string BUNDLE_ID = "com.vantor.game";
    public const string VERSION = "1.0.0";

    /// <summary>How often a failed request is repeated.</summary>
    public const int NETWORK_RETRY_LIMIT = 5;

    /// <summary>Seconds before the first repeat; each further one waits that much longer.</summary>
    public const float NETWORK_RETRY_BASE_DELAY = 0.5f;

    /// <summary>The full address of an operation in the environment in use; empty for one that has none.</summary>
    public static string GetEndpointURL(EndpointType endpoint) => endpoint == EndpointType.PostGetIdTokens
        ? APIEndpoints.AccountAddress + "auth-client/v1/users/actions/get-id-tokens"
        : EndpointPaths.Of(endpoint) is { } path ? APIEndpoints.kindraAPI + path : "";
}
