namespace Vantor;

/// <summary>Determines whether a request must wait for an earlier request that the server hasn't confirmed yet, such as the report of an auction.</summary>
public sealed class RequestOrderRules
{
    /// <summary>
    /// Returns an unconfirmed request, such as the report of an auction, that must be sent before others. Null if there is none. The feature that can have such
    /// requests sets this function.
    /// </summary>
    public Func<TriggerWebRequest?> FindRequestToSendFirst { get; set; } = static () => null;

    /// <summary>
    /// Returns whether a request must wait until the server has confirmed an earlier one, such as the report of an auction. True for most requests that change
    /// the player's data.
    /// </summary>
    public static bool MustWaitForFirstRequest(TriggerWebRequest request) =>
        !request.isAdminEndpoint && request.ChangesPlayerData && request.endpoint != EndpointType.PostFinishAuction;
}
