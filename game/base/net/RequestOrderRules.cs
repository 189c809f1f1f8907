namespace Vantor;

/// <summary>Determines which request must reach the server before all others that change the player's data.</summary>
public sealed class RequestOrderRules
{
    /// <summary>Returns the request that must be sent first, or null if the server has confirmed it.</summary>
    public Func<TriggerWebRequest?> FindRequestToSendFirst { get; set; } = static () => null;

    /// <summary>Returns whether a request must wait for the request of FindRequestToSendFirst. True for most requests that change the player's data.</summary>
    public static bool MustWaitForFirstRequest(TriggerWebRequest request) =>
        !request.isAdminEndpoint && request.ChangesPlayerData && request.endpoint != EndpointType.PostFinishAuction;
}
