namespace Vantor.Web;

/// <summary>Who the player is to every server. Remembers the last sign-in; a failure of an operation fails its task.</summary>
public interface IIdentityService
{
    /// <summary>The player who is signed in, also from an earlier start; null when nobody is.</summary>
    IdentityUser? CurrentUser { get; }

    /// <summary>Somebody else is signed in now, or nobody.</summary>
    event Action? StateChanged;

    /// <summary>Waits until the service can be asked; false when it doesn't come up.</summary>
    Task<bool> IsAvailable();

    /// <summary>Signs in the player of this device, a new one at the first time.</summary>
    Task<IdentityUser> SignInAnonymously();

    /// <summary>Signs in the player of an account.</summary>
    Task<IdentityUser> SignIn(string accountCredential);

    /// <summary>Lets an account stand for the player who is signed in.</summary>
    Task Link(string accountCredential);

    /// <summary>A fresh token that tells servers who calls.</summary>
    Task<string> FetchToken();
}

/// <param name="Created">When the account began, in universal time.</param>
public record IdentityUser(string UserId, DateTime Created);
