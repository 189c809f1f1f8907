using System.Diagnostics.CodeAnalysis;

namespace Vantor.Web;

/// <summary>The response to a request with its data.</summary>
/// <param name="Result">The data of the response, even if the request has failed. Null if the text couldn't be read, but never null after a success.</param>
public record WebResult<T>(WebRequestController.WebRequestResponse response, T? Result, GameUpdateSettings? gameUpdateSettings)
    where T : GameResponseBase
{
    /// <summary>True if the request was successful. Check it before using <see cref="Result"/>.</summary>
    public bool isSuccess => response.isSuccess;

    /// <summary>Returns whether the request was successful, and gives its data.</summary>
    public bool TryGetResponse([NotNullWhen(true)] out T? data)
    {
        data = isSuccess ? Result : null;
        return data is not null;
    }
}
