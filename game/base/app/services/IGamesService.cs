namespace Vantor;

/// <summary>The platform's account service for games, where the player can sign in.</summary>
public interface IGamesService
{
    bool IsAuthenticated { get; }

    /// <summary>The player's name in this service.</summary>
    string DisplayName { get; }

    Task<GamesServiceStatus> AuthenticateSilently();

    /// <summary>Signs the player in, and may ask for a confirmation.</summary>
    Task<GamesServiceStatus> Authenticate();

    /// <summary>Returns a code with which a server can verify the account. Empty without an account.</summary>
    Task<string> RequestServerAuthCode();
}

public enum GamesServiceStatus
{
    Success = 0,
    InternalError = 1,
    Cancelled = 2,
}
