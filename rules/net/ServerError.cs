namespace Vantor;

/// <summary>An error that the server reports to the game.
/// It is sent as a response or, if the server can't start, written to the server's standard output.</summary>
public class ServerError
{
    /// <summary>The error code. If a file can't be read or written, it is a value of <see cref="StorageError" />.</summary>
    public int code;

    /// <summary>The text of the error. For a file error, this is the path of the file or folder.</summary>
    public string? detail;

    /// <summary>Returns the file error that the server reports in its answer, or null if the answer contains no file error.</summary>
    public static StorageException? ParseServerStorageException(string serverResponse)
    {
        try
        {
            var isJsonObject = serverResponse.StartsWith('{');
            var serverError = isJsonObject ? GameJson.Deserialize<ServerError>(serverResponse) : null;
            if (serverError?.detail is null)
                return null;

            var storageError = (StorageError)serverError.code;
            var isFileError = Enum.IsDefined(storageError) && storageError is not (StorageError.None or StorageError.Unknown);
            return isFileError ? new(storageError, path: serverError.detail) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
