using System.Net;
using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>
/// An identity service that uses the game's own server. The device's credential is random, and stored in a file that only the current system user can read.
/// </summary>
public sealed class IdentityService : IIdentityService
{
    /// <summary>Seconds to wait until the address of the local server is known.</summary>
    const double startLimit = 20;

    static readonly TimeSpan limit = TimeSpan.FromSeconds(15);

    readonly ServerConnection connection;
    readonly string file;
    StoredIdentity memory;

    /// <exception cref="StorageException">The file with the credentials can't be opened.</exception>
    public IdentityService(ServerConnection connection, string file)
    {
        this.connection = connection;
        this.file = file;
        memory = StoredIdentity.Read(file);
    }

    public event Action? StateChanged;

    public IdentityUser? CurrentUser => memory.userId.Length > 0 ? new(memory.userId, memory.created) : null;

    public bool IsAccount => memory.credential.Length > 0 && memory.credential != memory.deviceCredential;

    public string AccountCredential => memory.accountCredential.Length > 0 ? memory.accountCredential : IsAccount ? memory.credential : "";

    public bool IsFromBackup { get; private set; }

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
        if (memory.deviceCredential.Length == 0)
            memory = memory with { deviceCredential = StoredIdentity.Read(file).deviceCredential };
        if (memory.deviceCredential.Length == 0)
        {
            if (isReturning)
                throw new UnknownPlayerException();
            SaveIdentity(memory with { deviceCredential = Convert.ToHexString(RandomNumberGenerator.GetBytes(32)) });
        }
        return SignInBy(memory.deviceCredential, isReturning);
    }

    public async Task<IdentityUser> SignIn(string accountCredential, bool isReturning = false)
    {
        var user = await SignInBy(accountCredential, isReturning);
        if (memory.accountCredential != accountCredential)
            SaveIdentity(memory with { accountCredential = accountCredential });
        return user;
    }

    async Task<IdentityUser> SignInBy(string credential, bool isReturning)
    {
        var answer = await SendRequest("identity/sign-in", credential, "", isReturning);
        SetUser(credential, answer);
        return CurrentUser!;
    }

    public async Task Link(string accountCredential)
    {
        await SendRequest("identity/link", accountCredential, await FetchToken());
        SaveIdentity(memory with { accountCredential = accountCredential, credential = accountCredential });
    }

    public async Task<string> FetchToken()
    {
        if (memory.credential.Length == 0)
            throw new InvalidOperationException("nobody is signed in");
        var (credential, user) = (memory.credential, memory.userId);
        var answer = await SendRequest("identity/sign-in", credential, "", isReturning: true);
        if (answer.userId != user)
            throw new UnknownPlayerException();
        // also saves the creation date, which files of older versions don't contain
        if (memory.credential == credential)
            SetUser(credential, answer);
        return answer.token;
    }

    void SetUser(string credential, IdentityResponse answer)
    {
        var newMemory = memory with { credential = credential, userId = answer.userId, created = answer.created };
        if (newMemory == memory && StoredIdentity.HasBothFiles(file))
            return;
        var isOther = memory.userId != answer.userId;
        try
        {
            SaveIdentity(newMemory);
        }
        catch (StorageException fault) when (!isOther && File.Exists(file))
        {
            // the old file is still valid, so the game can continue
            Log.Exception(fault, "identity");
        }
        if (isOther)
            StateChanged?.Invoke();
    }

    void SaveIdentity(StoredIdentity newMemory)
    {
        newMemory.Write(file);
        memory = newMemory;
    }

    async Task<IdentityResponse> SendRequest(string operation, string credential, string token, bool isReturning = false)
    {
        // if the local server is restarting, wait until it is available again
        await IsAvailable();
        var result = await World.Current.TrackTask(connection.Send(HttpMethod.Post, APIEndpoints.AccountAddress + operation,
            [new(RequestHeaders.ContentType, "application/json"), new(RequestHeaders.UserToken, token)],
            GameJson.Write(new IdentityRequest { credential = credential, isReturning = isReturning }), limit));
        if (result.IsSuccess && GameJson.Read<IdentityResponse>(result.Text) is { userId.Length: > 0 } answer)
        {
            IsFromBackup |= answer.isFromCopy;
            return answer;
        }
        throw isReturning && result.Status == (int)HttpStatusCode.NotFound ? new UnknownPlayerException()
            : (Exception?)ServerError.FindStorageException(result.Text)
                ?? new HttpRequestException($"{operation} failed: {result.Status} {result.Error}");
    }
}
