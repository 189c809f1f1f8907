namespace Vantor;

public partial class WebRequestController
{
    /// <summary>The response to a request.</summary>
    /// <param name="responseCode">The HTTP status, or 0 if no response arrived.</param>
    /// <param name="responseInfoMessage">The error message.</param>
    public record WebRequestResponse(string responseText, bool isSuccess, long responseCode, string responseInfoMessage)
    {
        /// <summary>True if the server hasn't answered. The request may have been executed or not.</summary>
        public bool HasNoServerResponse => !isSuccess && ReadError(responseText) is null;
    }

    public delegate void WebRequestResponseReaction(WebRequestResponse response);

    /// <summary>The error that the server describes in its response.</summary>
    [JsonNumberHandling(JsonNumberHandling.AllowReadingFromString)]
    public class WebRequestErrorResponse
    {
        public int code;
        public string? detail;
    }

    /// <summary>The player's full game state, including the auctions for which the player has paid.</summary>
    sealed class FullGameStateResponse : GameResponseBase
    {
        public PlayerGameplayData? playerGameplayData { set => changedAuctionData = value?.auctionsData; }
    }

    /// <summary>A fake response in JSON format. It answers the next request to the endpoint, so that this request isn't sent to the server.</summary>
    public record RequestMock(EndpointType endpoint, string json, bool forceError);
}
