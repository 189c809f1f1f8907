namespace Vantor;

/// <summary>A request that must reach the server before all others that change the player's data.</summary>
public sealed class OwedRequest
{
    /// <summary>Returns the request that must be sent first, or null if the server has confirmed it.</summary>
    public Func<TriggerWebRequest?> Find { get; set; } = static () => null;

    /// <summary>Returns whether this request must wait for the one that must be sent first.</summary>
    public static bool Precedes(TriggerWebRequest request) =>
        !request.isAdminEndpoint && request.IsDeed && request.endpoint != EndpointType.PostFinishAuction;
}
