namespace Vantor;

/// <summary>What a feature still has to tell the server. It goes before anything else that changes the player there.</summary>
public sealed class OwedRequest
{
    /// <summary>Gives the request that is owed; none once the server has confirmed it.</summary>
    public Func<TriggerWebRequest?> Find { get; set; } = static () => null;

    /// <summary>Whether a request has to wait for what is owed.</summary>
    public static bool Precedes(TriggerWebRequest request) =>
        !request.isAdminEndpoint && request.IsDeed && request.endpoint != EndpointType.PostFinishAuction;
}
