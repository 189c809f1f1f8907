namespace Vantor;

/// <summary>Why there is no answer. A server that can't start says it in place of its address.</summary>
public class ServerProblem
{
    /// <summary>Among others the numbers of <see cref="StorageTrouble"/>.</summary>
    public int code;
    public string? detail;

    /// <summary>What keeps the server from its files, if that is why it answered so.</summary>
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
