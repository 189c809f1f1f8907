namespace Vantor;

/// <summary>Why there is no answer. A server that can't start says it in place of its address.</summary>
public class ServerProblem
{
    /// <summary>Among others the numbers of <see cref="StorageTrouble"/>.</summary>
    public int code;
    public string? detail;
}
