namespace Vantor;

public partial class WebRequestController
{
    /// <summary>The result of one attempt to send a request.</summary>
    /// <param name="Number">The number of the attempt, starting at 0.</param>
    /// <param name="IsReadable">True if the response has the expected format.</param>
    sealed record Attempt(TriggerWebRequest Request, int Number, Exchange Exchange, bool IsReadable)
    {
        /// <summary>How often a refused request is repeated. A repeat can succeed, because the game's clock may be slightly ahead of the server's.</summary>
        const int RefusalRepeats = 2;

        /// <summary>True if the server has executed the request. A successful status with another text comes from a gateway.</summary>
        public bool IsSuccess { get; } = Exchange.IsSuccess && IsReadable && !TellsOfLostConnection(Exchange.Text);

        /// <summary>True if the player's token has expired. The request is then repeated with a new one.</summary>
        bool IsSignedOut => Exchange.Status == UNKNOWN_CALLER_STATUS && Number == 0;

        /// <summary>True if the request must not be repeated. Callers that accept a failure don't wait for several timeouts.</summary>
        bool IsEnough => IsRefused && Number >= RefusalRepeats
            || Request.canFail && !IsSignedOut && (Number >= Request.canFailAutoRetriesCount || Exchange.HasTimedOut && Number > 0);

        /// <summary>True if the server has understood the request, but doesn't allow it.</summary>
        public bool IsRefused { get; } = OwedRequest.Precedes(Request) && Exchange.Status is 404 or 409 && ReadError(Exchange.Text) is { code: > 0 };

        /// <summary>True if the caller gets this result. Otherwise the request is repeated.</summary>
        public bool IsFinal => IsSuccess || IsEnough;

        /// <summary>True to request a new token before the next attempt.</summary>
        public bool AsksForToken => Number == 0 || Exchange.Status == UNKNOWN_CALLER_STATUS;
    }
}
