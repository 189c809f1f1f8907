using System.Net;
using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>
/// An identity service that uses the game's own server. The device's credential is random, and stored in a file that only the current system user can read.
/// </summary>
public sealed class IdentityService : IIdentityService
{
    /// <summary>The maximum number of seconds to wait for the address of the local server. After that, this service counts as unavailable.</summary>
    const double MaxStartSeconds = 20;

    static readonly TimeSpan requestTimeLimit = TimeSpan.FromSeconds(15);

    readonly ServerConnection connection;
    readonly string credentialsPath;

    /// <summary>The player's credentials, as they were last read from the file or saved there.</summary>
    StoredIdentity storedIdentity;

    /// <exception cref="StorageException">The file with the credentials can't be opened.</exception>
    public IdentityService(ServerConnection connection, string credentialsPath)
    {
        this.connection = connection;
        this.credentialsPath = credentialsPath;
        storedIdentity = StoredIdentity.ReadIntactFile(credentialsPath);
    }

    public event Action? UserChanged;

    public IdentityUser? CurrentUser => storedIdentity.userId.Length > 0 ? new(storedIdentity.userId, storedIdentity.created) : null;

    public bool IsSignedInWithAccount => storedIdentity.credential.Length > 0 && storedIdentity.credential != storedIdentity.deviceCredential;

    public string LastUsedAccountCredential
    {
        get
        {
            if (storedIdentity.accountCredential.Length > 0)
                return storedIdentity.accountCredential;

            return IsSignedInWithAccount ? storedIdentity.credential : "";
        }
    }

    public bool HasServerRestoredBackup { get; private set; }

    public async Task<bool> IsAvailable()
    {
        // the local server has no address until it has started
        var latestEnd = World.Current.Time.RealSeconds + MaxStartSeconds;
        while (APIEndpoints.AccountAddress.Length == 0 && World.Current.Time.RealSeconds < latestEnd)
            await Wait.NextFrame();
        return APIEndpoints.AccountAddress.Length > 0;
    }

    /// <summary>Signs in the guest of this device, whose credential is stored in a file. Creates a new player the first time.</summary>
    /// <param name="isReturning">True to throw an exception instead of creating a new player.</param>
    public Task<IdentityUser> SignInAnonymously(bool isReturning = false)
    {
        if (storedIdentity.deviceCredential.Length == 0)
            ReadDeviceCredentialAgain();

        var isNewDevice = storedIdentity.deviceCredential.Length == 0;
        if (isNewDevice && isReturning)
            throw new UnknownPlayerException();
        if (isNewDevice)
            CreateDeviceCredential();

        return SignInWithCredential(storedIdentity.deviceCredential, isReturning);
    }

    /// <summary>Reads the device's credential from its file again. If the game is running twice, the other one may have created it in the meantime.</summary>
    void ReadDeviceCredentialAgain()
    {
        var savedIdentity = StoredIdentity.ReadIntactFile(credentialsPath);
        storedIdentity = storedIdentity with { deviceCredential = savedIdentity.deviceCredential };
    }

    void CreateDeviceCredential()
    {
        var newCredential = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        SaveIdentity(storedIdentity with { deviceCredential = newCredential });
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
        var response = await SendRequest("identity/sign-in", credential, token: "", isReturning);
        SetUser(credential, response);
        return CurrentUser!;
    }

    public async Task LinkAccount(string accountCredential)
    {
        await SendRequest("identity/link", accountCredential, await FetchToken());
        SaveIdentity(storedIdentity with { accountCredential = accountCredential, credential = accountCredential });
    }

    /// <summary>Signs the current player in again, and returns the new token.</summary>
    public async Task<string> FetchToken()
    {
        // copies these values, because another player can sign in during the request
        var credential = storedIdentity.credential;
        var userId = storedIdentity.userId;
        if (credential.Length == 0)
            throw new InvalidOperationException("nobody is signed in");

        var response = await SendRequest("identity/sign-in", credential, token: "", isReturning: true);
        if (response.userId != userId)
            throw new UnknownPlayerException();

        // this also saves the date when the player was created, which files of older versions lack
        var isStillSignedIn = storedIdentity.credential == credential;
        if (isStillSignedIn)
            SetUser(credential, response);
        return response.token;
    }

    /// <summary>Saves the signed-in player, unless nothing has changed. Reports when this is another player than before.</summary>
    void SetUser(string credential, SignInResponse response)
    {
        var newIdentity = storedIdentity with { credential = credential, userId = response.userId, created = response.created };

        // there are two identical files. If one of them is missing, save both again
        var isAlreadySaved = newIdentity == storedIdentity && StoredIdentity.HasBothFiles(credentialsPath);
        if (isAlreadySaved)
            return;

        var isOtherPlayer = storedIdentity.userId != response.userId;
        if (isOtherPlayer)
        {
            SaveIdentity(newIdentity);
            UserChanged?.Invoke();
        }
        else
            UpdateIdentity(newIdentity);
    }

    /// <summary>Saves new credentials of the same player. If this fails, the game continues with the old credentials, as long as their file exists.</summary>
    void UpdateIdentity(StoredIdentity newIdentity)
    {
        try
        {
            SaveIdentity(newIdentity);
        }
        catch (StorageException fileError) when (File.Exists(credentialsPath))
        {
            Log.Exception(fileError, "identity");
        }
    }

    void SaveIdentity(StoredIdentity newIdentity)
    {
        newIdentity.WriteBothFiles(credentialsPath);
        storedIdentity = newIdentity;
    }

    /// <summary>Sends a request to the account service, and returns its response. Throws if the request fails.</summary>
    /// <param name="token">Identifies the signed-in player. Empty if the request itself signs the player in.</param>
    /// <param name="isReturning">True if the service must not create a new player.</param>
    async Task<SignInResponse> SendRequest(string operation, string credential, string token, bool isReturning = false)
    {
        // if the local server is restarting, waits until it is available again
        await IsAvailable();

        List<KeyValuePair<string, string>> headers = [new(RequestHeaderNames.ContentType, "application/json"), new(RequestHeaderNames.UserToken, token)];
        var body = GameJson.Serialize(new SignInRequest { credential = credential, isReturning = isReturning });
        var result = await World.Current.TrackTask(
            connection.Send(HttpMethod.Post, APIEndpoints.AccountAddress + operation, headers, body, requestTimeLimit));

        var response = result.IsSuccess ? GameJson.Deserialize<SignInResponse>(result.Text) : null;
        if (response is not { userId.Length: > 0 })
            throw CreateException(operation, result, isReturning);

        // the server's data comes from a backup copy if its database was damaged
        HasServerRestoredBackup |= response.isFromCopy;
        return response;
    }

    /// <summary>Returns the exception that describes best why a request has failed.</summary>
    static Exception CreateException(string operation, HttpResult result, bool isReturning)
    {
        if (isReturning && result.StatusCode == (int)HttpStatusCode.NotFound)
            return new UnknownPlayerException();

        // a file error on the server is more helpful for the player than the failed request that it has caused
        var fileError = ServerError.ParseServerStorageException(result.Text) ?? World.Current.Scenes.Find<LocalServer>()?.StartError;
        if (fileError is not null)
            return fileError;

        return new HttpRequestException($"{operation} failed: {result.StatusCode} {result.ErrorMessage}");
    }
}
