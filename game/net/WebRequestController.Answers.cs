namespace Vantor;

public partial class WebRequestController
{
    /// <summary>The answer to a request as it came.</summary>
    /// <param name="responseCode">The status of the transport; 200 when no answer arrived.</param>
    /// <param name="responseInfoMessage">What went wrong.</param>
    public record WebRequestResponse(string responseText, bool isSuccess, long responseCode, string responseInfoMessage);

    public delegate void WebRequestResponseReaction(WebRequestResponse response);
}
