namespace Vantor;

/// <summary>Explains why the server can't answer. If the server can't start, it prints this instead of its address.</summary>
public class ServerError
{
    /// <summary>The error code. For problems with files, it is a value of <see cref="StorageError" />.</summary>
    public int code;
    public string? detail;

    /// <summary>Returns the file problem that this answer reports, or null if it reports something else.</summary>
    public static StorageException? FindStorageException(string answer)
    {
        try
        {
            return answer.StartsWith('{') && GameJson.Read<ServerError>(answer) is { detail: { } place } problem
                && (StorageError)problem.code is > StorageError.Unknown and <= StorageError.OpenTwice and var trouble ? new(trouble, place) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
