namespace Vantor;

public static partial class Constants
{
    public const string BUNDLE_ID = "com.vantor.game";
    public const string VERSION = "1.0.0";

    /// <summary>The maximum number of times that a failed request is repeated.</summary>
    public const int NETWORK_RETRY_LIMIT = 5;

    /// <summary>Seconds before the first repeat of a failed request. The wait before each further repeat is longer by the same number of seconds.</summary>
    public const float NETWORK_RETRY_BASE_DELAY = 0.5f;

    /// <summary>Returns the full address of an endpoint in the current environment, or an empty text if it has none.</summary>
    public static string GetEndpointURL(EndpointType endpoint)
    {
        // this endpoint belongs to the account service, all others to the game server
        if (endpoint == EndpointType.PostGetIdTokens)
            return APIEndpoints.AccountAddress + "auth-client/v1/users/actions/get-id-tokens";

        var path = EndpointPaths.GetPath(endpoint);
        return path is null ? "" : APIEndpoints.kindraAPI + path;
    }
}
