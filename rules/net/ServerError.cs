namespace Vantor;

/// <summary>An error that the server reports to the game.
/// It is sent as a response or, if the server can't start, written to the server's standard output.</summary>
public class ServerError
{
    /// <summary>The error code. If a file can't be read or written, it is a value of <see cref="StorageError" />.</summary>
    public int code;
    public string? detail;

    /// <summary>Returns the file error that the server reports in its answer, or null if the answer contains no file error.</summary>
    public static StorageException? ParseServerStorageException(string serverResponse)
    {
        try
        {
            return serverResponse.StartsWith('{') && GameJson.Deserialize<ServerError>(serverResponse) is { detail: { } path } serverError
                && (StorageError)serverError.code is > StorageError.Unknown and <= StorageError.OpenTwice and var storageError ? new(storageError, path) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
