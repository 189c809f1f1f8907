namespace Vantor;

public partial class WebRequestController
{
    /// <summary>The answer to a request as it came.</summary>
    /// <param name="responseCode">The status of the transport; 0 when no answer arrived.</param>
    /// <param name="responseInfoMessage">What went wrong.</param>
    public record WebRequestResponse(string responseText, bool isSuccess, long responseCode, string responseInfoMessage)
    {
        /// <summary>The server has said nothing, so nobody knows whether it has acted.</summary>
        public bool IsUnanswered => !isSuccess && ReadError(responseText) is null;
    }

    public delegate void WebRequestResponseReaction(WebRequestResponse response);

    /// <summary>What the server says of a failure.</summary>
    [JsonNumberHandling(JsonNumberHandling.AllowReadingFromString)]
    public class WebRequestErrorResponse
    {
        public int code;
        public string? detail;
    }

    /// <summary>All that the player has by now, with the auctions that he has paid.</summary>
    sealed class WholeState : GameResponseBase
    {
        public PlayerGameplayData? playerGameplayData { set => changedAuctionData = value?.auctionsData; }
    }

    /// <summary>An answer that is given once instead of asking the server.</summary>
    public record RequestMock(EndpointType endpoint, string json, bool forceError);
}
