namespace Vantor.Web;

/// <summary>The answer to a request as its record.</summary>
/// <param name="Result">What the text reads as, also that of a failed answer; null when it doesn't read, which no success does.</param>
public record WebResult<T>(WebRequestController.WebRequestResponse response, T? Result, GameUpdateSettings? gameUpdateSettings)
    where T : GameResponseBase
{
    /// <summary>Asked before <see cref="Result"/> is used.</summary>
    public bool isSuccess => response.isSuccess;
}
