namespace Vantor;

public partial class WebRequestController
{
    /// <summary>The result of one attempt to send a request.</summary>
    /// <param name="Number">The number of the attempt, starting at 0.</param>
    /// <param name="IsReadable">True if the response has the expected format.</param>
    sealed record RequestAttempt(TriggerWebRequest Request, int Number, HttpResult Result, bool IsReadable)
    {
        /// <summary>
        /// The number of repeats after the server has refused a request. If the game's clock is slightly ahead, the first request can be too early, and a
        /// repeat succeeds.
        /// </summary>
        const int RefusalRepeats = 2;

        /// <summary>
        /// True if the server has executed the request. A successful HTTP status isn't enough, because a gateway may have sent it instead of the server.
        /// </summary>
        public bool IsSuccess { get; } = Result.IsSuccess && IsReadable && !ReportsLostConnection(Result.Text);

        /// <summary>True if the player's token has expired. The request is then repeated with a new token.</summary>
        bool HasExpiredToken => Result.StatusCode == UNKNOWN_CALLER_STATUS && Number == 0;

        /// <summary>
        /// True if the server has refused the request too often. Also true if the caller handles failures itself (<c>canFail</c>), and the allowed repeats are
        /// used up or a repeat has timed out.
        /// </summary>
        bool MustNotRepeat
        {
            get
            {
                if (IsRefusedByServer && Number >= RefusalRepeats)
                    return true;

                if (!Request.canFail || HasExpiredToken)
                    return false;

                var hasRepeatTimedOut = Result.HasTimedOut && Number > 0;
                return Number >= Request.canFailAutoRetriesCount || hasRepeatTimedOut;
            }
        }

        /// <summary>
        /// True if the server has understood the request, but refuses to change the player's data. Always false for requests that
        /// <see cref="RequestOrderRules.MustWaitForFirstRequest"/> excludes, such as the report of an auction.
        /// </summary>
        public bool IsRefusedByServer { get; } = RequestOrderRules.MustWaitForFirstRequest(Request) && IsRefusal(Result);

        static bool IsRefusal(HttpResult result)
        {
            // a gateway can send the same status, but without an error code
            var hasRefusalStatus = result.StatusCode is 404 or 409;
            return hasRefusalStatus && ReadError(result.Text) is { code: > 0 };
        }

        /// <summary>True if this result is final. Otherwise the request is repeated, unless the maximum number of repeats is reached.</summary>
        public bool IsFinal => IsSuccess || MustNotRepeat;

        /// <summary>True to request a new token before the next attempt.</summary>
        public bool NeedsNewToken => Number == 0 || Result.StatusCode == UNKNOWN_CALLER_STATUS;
    }
}
