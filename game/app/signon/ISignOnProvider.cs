namespace Vantor;

/// <summary>One way to sign in. Every operation ends; what goes wrong is in its result, except a <see cref="StorageFault"/> and an <see cref="UnknownPlayerException"/>, of which the player hears in their own words.</summary>
public interface ISignOnProvider
{
    public enum SignOnStatus
    {
        NOT_LOGGED = 0,
        LOGGED_IN = 1,
    }

    SignOnController.SignOnType ThisType { get; }

    SignOnStatus GetSignOnStatus { get; }

    /// <summary>Without asking the player.</summary>
    Task<SignOnStatus> TryAutomaticAuthentication();

    /// <summary>May show the provider's own questions.</summary>
    Task<SignOnStatus> DoManualAuthentication();

    /// <summary>What the identity service accepts; empty when there is none.</summary>
    Task<string> GetAuthenticationToken();

    /// <summary>Signs the identity service in, or links its present user to the token; null when that fails.</summary>
    Task<IdentityUser?> LoginOnFirebase(string token, bool linkAccounts);
}
