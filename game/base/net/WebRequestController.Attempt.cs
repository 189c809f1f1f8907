namespace Vantor;

public partial class WebRequestController
{
    /// <summary>What has come of sending a request once more.</summary>
    /// <param name="Number">0 for the first.</param>
    /// <param name="IsReadable">The answer is what the request expects.</param>
    sealed record Attempt(TriggerWebRequest Request, int Number, Exchange Exchange, bool IsReadable)
    {
        /// <summary>How often a refused request is repeated at most: the game's clock may be a little ahead of the server's.</summary>
        const int RefusalRepeats = 2;

        /// <summary>A success without a record doesn't come from the server, but from something on the way.</summary>
        public bool IsSuccess { get; } = Exchange.IsSuccess && IsReadable && !TellsOfLostConnection(Exchange.Text);

        /// <summary>A token that has run out is no failure of the request: it is repeated with a fresh one.</summary>
        bool IsSignedOut => Exchange.Status == UNKNOWN_CALLER_STATUS && Number == 0;

        /// <summary>Nobody who can do without an answer waits for a silent server again and again.</summary>
        bool IsEnough => IsRefused && Number >= RefusalRepeats
            || Request.canFail && !IsSignedOut && (Number >= Request.canFailAutoRetriesCount || Exchange.HasTimedOut && Number > 0);

        /// <summary>The server has understood what the player wants to do, and says no. All that it was owed has arrived before.</summary>
        public bool IsRefused { get; } = OwedRequest.Precedes(Request) && Exchange.Status is 404 or 409 && ReadError(Exchange.Text) is { code: > 0 };

        /// <summary>Whoever has asked is told of it; else the request is repeated.</summary>
        public bool IsFinal => IsSuccess || IsEnough;

        /// <summary>The next one may have a fresh token.</summary>
        public bool AsksForToken => Number == 0 || Exchange.Status == UNKNOWN_CALLER_STATUS;
    }
}
