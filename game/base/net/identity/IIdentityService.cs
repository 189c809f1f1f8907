namespace Vantor.Web;

/// <summary>Signs players in, and proves their identity to all servers. The last sign-in is stored on the device. Failed operations throw.</summary>
public interface IIdentityService
{
    /// <summary>The signed-in player, or null. The player stays signed in when the game is closed.</summary>
    IdentityUser? CurrentUser { get; }

    /// <summary>True if the player has signed in with an account, false for a guest on this device.</summary>
    bool IsSignedInWithAccount { get; }

    /// <summary>The credential of the account that was last used on this device, or an empty text.</summary>
    string LastUsedAccountCredential { get; }

    /// <summary>True if the server has restored its data from an older backup.</summary>
    bool HasServerRestoredBackup { get; }

    /// <summary>Raised when another player is signed in, or when no player is signed in any more.</summary>
    event Action? UserChanged;

    /// <summary>Waits until the service can be reached. Returns false if that takes too long.</summary>
    Task<bool> IsAvailable();

    /// <summary>Signs in the guest of this device. Creates a new player the first time.</summary>
    /// <param name="isReturning">True to throw <see cref="UnknownPlayerException"/> instead of creating a new player.</param>
    Task<IdentityUser> SignInAnonymously(bool isReturning = false);

    /// <summary>Signs in with an account.</summary>
    /// <param name="isReturning">True to throw <see cref="UnknownPlayerException"/> instead of creating a new player.</param>
    Task<IdentityUser> SignIn(string accountCredential, bool isReturning = false);

    /// <summary>Links an account to the signed-in player.</summary>
    Task LinkAccount(string accountCredential);

    /// <summary>Loads a new token that identifies the player to the servers.</summary>
    /// <exception cref="UnknownPlayerException">The service doesn't know the signed-in player any more, or answers with the id of another player.</exception>
    Task<string> FetchToken();
}

/// <param name="CreationTime">The UTC time when the player was created.</param>
public record IdentityUser(string UserId, DateTime CreationTime);

/// <summary>Thrown when a player has used this device before, but can't be identified any more.</summary>
public sealed class UnknownPlayerException() : Exception("The player of this device is unknown");
