using System.Security.Cryptography;

namespace Vantor.Web;

/// <summary>The identity service that our own server offers. What this device proves itself with is random, and kept in a
/// file that only the user can read.</summary>
public sealed class IdentityService : IIdentityService
{
    /// <summary>Seconds within which the server of this machine says where it answers.</summary>
    const double startLimit = 20;

    static readonly TimeSpan limit = TimeSpan.FromSeconds(15);

    /// <summary>What this device remembers.</summary>
    sealed class Memory
    {
        public string deviceCredential = "";

        /// <summary>What signs the player in now; empty when nobody is signed in.</summary>
        public string credential = "";
        public string userId = "";
        public DateTime created;
    }

    readonly ServerConnection connection;
    readonly string file;
    readonly Memory memory;

    public IdentityService(ServerConnection connection, string file)
    {
        this.connection = connection;
        this.file = file;
        memory = Recall();
    }

    public event Action? StateChanged;

    public IdentityUser? CurrentUser => memory.userId.Length > 0 ? new(memory.userId, memory.created) : null;

    public async Task<bool> IsAvailable()
    {
        var end = World.Current.Time.Real + startLimit;
        while (APIEndpoints.AccountAddress.Length == 0 && World.Current.Time.Real < end)
            await Wait.NextFrame();
        return APIEndpoints.AccountAddress.Length > 0;
    }

    public Task<IdentityUser> SignInAnonymously()
    {
        // a game that was opened at the same time may have made one since
        if (memory.deviceCredential.Length == 0)
            memory.deviceCredential = Recall().deviceCredential;
        if (memory.deviceCredential.Length == 0)
        {
            memory.deviceCredential = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
            Remember();
        }
        return SignIn(memory.deviceCredential);
    }

    public async Task<IdentityUser> SignIn(string accountCredential)
    {
        var answer = await Ask("identity/sign-in", accountCredential, "");
        Become(accountCredential, answer.userId, answer.created);
        return CurrentUser!;
    }

    public async Task Link(string accountCredential) =>
        await Ask("identity/link", accountCredential, await FetchToken());

    public async Task<string> FetchToken()
    {
        if (memory.credential.Length == 0)
            throw new InvalidOperationException("nobody is signed in");
        var answer = await Ask("identity/sign-in", memory.credential, "");
        // a device that signed in before accounts had a date learns it now
        if (memory.userId == answer.userId)
            Become(memory.credential, answer.userId, answer.created);
        return answer.token;
    }

    void Become(string credential, string userId, DateTime created)
    {
        if ((memory.credential, memory.userId, memory.created) == (credential, userId, created) && File.Exists(file) && File.Exists(Copy))
            return;
        var isOther = memory.userId != userId;
        memory.credential = credential;
        memory.userId = userId;
        memory.created = created;
        Remember();
        if (isOther)
            StateChanged?.Invoke();
    }

    async Task<IdentityAnswer> Ask(string operation, string credential, string token)
    {
        var exchange = await connection.Send(HttpMethod.Post, APIEndpoints.AccountAddress + operation,
            [new(RequestHeaders.ContentType, "application/json"), new(RequestHeaders.UserToken, token)],
            GameJson.Write(new IdentityRequest { credential = credential }), limit);
        return exchange.IsSuccess && GameJson.Read<IdentityAnswer>(exchange.Text) is { userId.Length: > 0 } answer
            ? answer
            : throw new HttpRequestException($"{operation} failed: {exchange.Status} {exchange.Error}");
    }

    Memory Recall() => Read(file) ?? Read(Copy) ?? new();

    /// <summary>Without this file a guest's city is lost, so there are two of it.</summary>
    string Copy => file + ".copy";

    /// <summary>None of a file that is missing, empty or damaged.</summary>
    static Memory? Read(string file)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            if (GameJson.Read<Memory>(File.ReadAllText(file)) is { } memory)
                return memory;
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "identity");
        }
        // it may still be of use to somebody who can repair it
        WholeFile.PutAside(file);
        return null;
    }

    void Remember()
    {
        var text = Encoding.UTF8.GetBytes(GameJson.Write(memory));
        WholeFile.Write(file, text, isSecret: true);
        WholeFile.Write(Copy, text, isSecret: true);
    }
}
