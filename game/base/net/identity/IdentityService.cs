using System.Net;
using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>
/// An identity service that uses the game's own server. The device's credential is random, and stored in a file that only the current system user can read.
/// </summary>
public sealed class IdentityService : IIdentityService
{
    /// <summary>The maximum number of seconds to wait for the address of the local server. After that, this service counts as unavailable.</summary>
    const double startLimit = 20;

    static readonly TimeSpan limit = TimeSpan.FromSeconds(15);

    readonly ServerConnection connection;
    readonly string file;
    StoredIdentity storedIdentity;

    /// <exception cref="StorageException">The file with the credentials can't be opened.</exception>
    public IdentityService(ServerConnection connection, string credentialsPath)
    {
        this.connection = connection;
        this.file = credentialsPath;
        storedIdentity = StoredIdentity.ReadIntactFile(credentialsPath);
    }

    public event Action? UserChanged;

    public IdentityUser? CurrentUser => storedIdentity.userId.Length > 0 ? new(storedIdentity.userId, storedIdentity.created) : null;

    public bool IsSignedInWithAccount => storedIdentity.credential.Length > 0 && storedIdentity.credential != storedIdentity.deviceCredential;

    public string LastUsedAccountCredential =>
        storedIdentity.accountCredential.Length > 0 ? storedIdentity.accountCredential : IsSignedInWithAccount ? storedIdentity.credential : "";

    public bool HasServerRestoredBackup { get; private set; }

    public async Task<bool> IsAvailable()
    {
        var end = World.Current.Time.RealSeconds + startLimit;
        while (APIEndpoints.AccountAddress.Length == 0 && World.Current.Time.RealSeconds < end)
            await Wait.NextFrame();
        return APIEndpoints.AccountAddress.Length > 0;
    }

    public Task<IdentityUser> SignInAnonymously(bool isReturning = false)
    {
        // another running game may have created a credential in the meantime
        if (storedIdentity.deviceCredential.Length == 0)
            storedIdentity = storedIdentity with { deviceCredential = StoredIdentity.ReadIntactFile(file).deviceCredential };
        if (storedIdentity.deviceCredential.Length == 0)
        {
            if (isReturning)
                throw new UnknownPlayerException();
            SaveIdentity(storedIdentity with { deviceCredential = Convert.ToHexString(RandomNumberGenerator.GetBytes(32)) });
        }

        return SignInWithCredential(storedIdentity.deviceCredential, isReturning);
    }

    public async Task<IdentityUser> SignIn(string accountCredential, bool isReturning = false)
    {
        var user = await SignInWithCredential(accountCredential, isReturning);
        if (storedIdentity.accountCredential != accountCredential)
            SaveIdentity(storedIdentity with { accountCredential = accountCredential });
        return user;
    }

    async Task<IdentityUser> SignInWithCredential(string credential, bool isReturning)
    {
        var answer = await SendRequest("identity/sign-in", credential, "", isReturning);
        SetUser(credential, answer);
        return CurrentUser!;
    }

    public async Task LinkAccount(string accountCredential)
    {
        await SendRequest("identity/link", accountCredential, await FetchToken());
        SaveIdentity(storedIdentity with { accountCredential = accountCredential, credential = accountCredential });
    }

    public async Task<string> FetchToken()
    {
        if (storedIdentity.credential.Length == 0)
            throw new InvalidOperationException("nobody is signed in");
        var credential = storedIdentity.credential;
        var user = storedIdentity.userId;
        var answer = await SendRequest("identity/sign-in", credential, "", isReturning: true);
        if (answer.userId != user)
            throw new UnknownPlayerException();

        // files of older versions lack the date when the player was created, so save it now, unless another player has signed in meanwhile
        if (storedIdentity.credential == credential)
            SetUser(credential, answer);
        return answer.token;
    }

    void SetUser(string credential, SignInResponse answer)
    {
        var newMemory = storedIdentity with { credential = credential, userId = answer.userId, created = answer.created };
        if (newMemory == storedIdentity && StoredIdentity.HasBothFiles(file))
            return;

        var isOther = storedIdentity.userId != answer.userId;
        try
        {
            SaveIdentity(newMemory);
        }
        catch (StorageException fault) when (!isOther && File.Exists(file))
        {
            // the new credentials couldn't be saved, but the file still contains valid ones, so the game can continue
            Log.Exception(fault, "identity");
        }

        if (isOther)
            UserChanged?.Invoke();
    }

    void SaveIdentity(StoredIdentity newMemory)
    {
        newMemory.WriteBothFiles(file);
        storedIdentity = newMemory;
    }

    async Task<SignInResponse> SendRequest(string operation, string credential, string token, bool isReturning = false)
    {
        // if the local server is restarting, wait until it is available again
        await IsAvailable();
        var result = await World.Current.TrackTask(connection.Send(HttpMethod.Post, APIEndpoints.AccountAddress + operation,
            [new(RequestHeaderNames.ContentType, "application/json"), new(RequestHeaderNames.UserToken, token)],
            GameJson.Serialize(new SignInRequest { credential = credential, isReturning = isReturning }), limit));
        if (result.IsSuccess && GameJson.Deserialize<SignInResponse>(result.Text) is { userId.Length: > 0 } answer)
        {
            HasServerRestoredBackup |= answer.isFromCopy;
            return answer;
        }

        throw isReturning && result.StatusCode == (int)HttpStatusCode.NotFound ? new UnknownPlayerException()
            : ServerError.ParseServerStorageException(result.Text) ?? World.Current.Scenes.Find<LocalServer>()?.StartError
                ?? (Exception)new HttpRequestException($"{operation} failed: {result.StatusCode} {result.ErrorMessage}");
    }
}
