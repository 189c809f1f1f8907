namespace Vantor.Web;

/// <summary>Who the player is to every server. Remembers the last sign-in; a failure of an operation fails its task.</summary>
public interface IIdentityService
{
    /// <summary>The player who is signed in, also from an earlier start; null when nobody is.</summary>
    IdentityUser? CurrentUser { get; }

    /// <summary>The player signed in with an account, and not as the guest of this device.</summary>
    bool IsAccount { get; }

    /// <summary>What proves the player's account; empty when none was ever used here.</summary>
    string AccountCredential { get; }

    /// <summary>The server had to go back to an older copy of what it keeps.</summary>
    bool IsFromCopy { get; }

    /// <summary>Somebody else is signed in now, or nobody.</summary>
    event Action? StateChanged;

    /// <summary>Waits until the service can be asked; false when it doesn't come up.</summary>
    Task<bool> IsAvailable();

    /// <summary>Signs in the player of this device, a new one at the first time.</summary>
    /// <param name="isReturning">Somebody has played here before: fails with <see cref="UnknownPlayerException"/> instead of beginning a new player.</param>
    Task<IdentityUser> SignInAnonymously(bool isReturning = false);

    /// <summary>Signs in the player of an account.</summary>
    /// <param name="isReturning">As above.</param>
    Task<IdentityUser> SignIn(string accountCredential, bool isReturning = false);

    /// <summary>Lets an account stand for the player who is signed in.</summary>
    Task Link(string accountCredential);

    /// <summary>A fresh token that tells servers who calls.</summary>
    /// <exception cref="UnknownPlayerException">The service doesn't know the player any more, or names another.</exception>
    Task<string> FetchToken();
}

/// <param name="Created">When the account began, in universal time.</param>
public record IdentityUser(string UserId, DateTime Created);

/// <summary>Somebody has played here before, and nobody knows any more who.</summary>
public sealed class UnknownPlayerException() : Exception("The player of this device is unknown");
