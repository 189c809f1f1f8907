using System.Security.Cryptography;

namespace Vantor;

/// <summary>An account for the user of this computer. A random secret identifies it, stored in a file that only this user can read.</summary>
/// <param name="getLastUsedSecret">Returns the secret of the account that the player used last, or an empty string. It is used if the file is missing.</param>
public class LocalGamesService(string secretFile, Func<string> getLastUsedSecret) : IGamesService
{
    string accountSecret = "";

    public bool IsAuthenticated => accountSecret.Length > 0;

    public string DisplayName => Environment.UserName;

    public Task<GamesServiceStatus> AuthenticateSilently() => Authenticate();

    public Task<GamesServiceStatus> Authenticate()
    {
        accountSecret = getLastUsedSecret();
        try
        {
            var storedSecret = AtomicFile.ReadTextIfExists(secretFile) ?? "";
            if (accountSecret.Length == 0)
                accountSecret = storedSecret.Length > 0 ? storedSecret : CreateSecret();
            if (accountSecret != storedSecret)
                AtomicFile.Write(secretFile, Encoding.ASCII.GetBytes(accountSecret), isReadableByOwnerOnly: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "account of this device");

            // The secret can't be read or stored. A new one would be lost at the next start, together with its account, so only the secret of an existing
            // account is used.
            accountSecret = getLastUsedSecret();
        }

        return Task.FromResult(IsAuthenticated ? GamesServiceStatus.Success : GamesServiceStatus.InternalError);
    }

    static string CreateSecret() => Convert.ToHexString(RandomNumberGenerator.GetBytes(32));

    public Task<string> RequestServerAuthCode() => Task.FromResult(accountSecret);
}
