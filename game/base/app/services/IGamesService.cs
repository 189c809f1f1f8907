namespace Vantor;

/// <summary>The platform's account for games. Every operation ends with a status.</summary>
public interface IGamesService
{
    bool IsAuthenticated { get; }

    /// <summary>How the player is called there.</summary>
    string DisplayName { get; }

    Task<GamesServiceStatus> AuthenticateSilently();

    /// <summary>May ask the player.</summary>
    Task<GamesServiceStatus> Authenticate();

    /// <summary>What proves the account to a server; empty when there is none.</summary>
    Task<string> RequestServerCode();
}

public enum GamesServiceStatus
{
    Success = 0,
    InternalError = 1,
    Cancelled = 2,
}
