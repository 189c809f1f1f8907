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

    /// <summary>Signs in with the account that the player used last. If there is none, uses the one in the file, or creates a new one.</summary>
    public Task<GamesServiceStatus> Authenticate()
    {
        var lastUsedSecret = getLastUsedSecret();
        try
        {
            accountSecret = ChooseSecretAndStoreInFile(lastUsedSecret);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "account of this device");

            // a new secret that couldn't be stored isn't used, because its account would be lost at the next start
            accountSecret = lastUsedSecret;
        }

        return Task.FromResult(IsAuthenticated ? GamesServiceStatus.Success : GamesServiceStatus.InternalError);
    }

    string ChooseSecretAndStoreInFile(string lastUsedSecret)
    {
        var secretInFile = AtomicFile.ReadTextIfExists(secretFile) ?? "";
        var secret = lastUsedSecret.Length > 0 ? lastUsedSecret : secretInFile;
        if (secret.Length == 0)
            secret = CreateSecret();

        if (secret != secretInFile)
            AtomicFile.Write(secretFile, Encoding.ASCII.GetBytes(secret), isReadableByOwnerOnly: true);
        return secret;
    }

    static string CreateSecret() => Convert.ToHexString(RandomNumberGenerator.GetBytes(32));

    public Task<string> RequestServerAuthCode() => Task.FromResult(accountSecret);
}
