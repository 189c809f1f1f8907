namespace Vantor;

/// <summary>Explains why the server can't answer. If the server can't start, it prints this instead of its address.</summary>
public class ServerProblem
{
    /// <summary>The error code. For problems with files, it is a value of <see cref="StorageTrouble" />.</summary>
    public int code;
    public string? detail;

    /// <summary>Returns the file problem that this answer reports, or null if it reports something else.</summary>
    public static StorageFault? FindFault(string answer)
    {
        try
        {
            return answer.StartsWith('{') && GameJson.Read<ServerProblem>(answer) is { detail: { } place } problem
                && (StorageTrouble)problem.code is > StorageTrouble.Unknown and <= StorageTrouble.OpenTwice and var trouble ? new(trouble, place) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
