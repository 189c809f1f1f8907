namespace Vantor;

/// <summary>What ends while a player has gone to pay for it, or sits in a play for it, is still his.</summary>
public static class Courtesy
{
    /// <summary>So long after its end. The server gives it, and the client lets nobody try who comes later.</summary>
    public static readonly TimeSpan Span = TimeSpan.FromMinutes(3);
}
