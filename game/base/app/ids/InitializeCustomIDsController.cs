namespace Vantor;

/// <summary>Sets the IDs of the device, the installation and the session, and requests the player's groups for A/B tests from the account service.</summary>
public class InitializeCustomIDsController : InitializationSystem
{
    /// <summary>A new session begins if the player returns to the game's window after more than this many seconds.</summary>
    const double BACKGROUND_NEW_SESSION = 60;
    const string KEY_AUTH_CACHE = "AuthResponseCache";
    public const string KEY_INSTALL_DATE = "InstallDate";
    const string USERID_ENDPOINT = "kd-auth/v1/users/id", EnvironmentHeader = "x-kindra-env";
    public const string KEY_INSTALL_ID = "InstallID";

    /// <summary>How long the game waits for the account service.</summary>
    static readonly TimeSpan responseTimeLimit = TimeSpan.FromSeconds(15);

    static UserPropertiesData Properties => GameData.Get<RuntimeUserPropertiesScriptable>().Data;

    /// <summary>The time at which the player has left the game's window, in seconds since the game's start.</summary>
    double unfocusTime;

    protected override async Task<bool> Initialize()
    {
        SetInstallationIds();
        StartSession();

        try
        {
            await GetUserAnalyticsID();
        }
        catch (Exception failure)
        {
            // the game also starts if the account service fails, but without the player's groups for A/B tests
            Log.Exception(failure, "account service");
        }

        // waits until now, because the report about the new session contains the player's segment for A/B tests
        AnnounceSession();
        return true;
    }

    /// <summary>Sets the ID and the date of the installation. Both are created when the game starts for the first time.</summary>
    void SetInstallationIds()
    {
        var installId = GetOrCreatePreference(KEY_INSTALL_ID, static () => Guid.NewGuid().ToString());
        var installDate = GetOrCreatePreference(KEY_INSTALL_DATE, () => World.Clock.GetUtcNow().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        Properties.SetValue(UserPropertiesTypes.INSTALL_ID, installId);
        Properties.SetValue(UserPropertiesTypes.INSTALL_DATE, installDate);

        // the ID of the installation also serves as the ID of the device
        SaveGameController.DeviceUniqueID = installId;
        Properties.SetValue(UserPropertiesTypes.VENDOR_ID, installId);
    }

    /// <summary>Returns a saved preference. If it is missing, creates and saves it first.</summary>
    static string GetOrCreatePreference(string key, Func<string> createValue)
    {
        if (PlayerPrefs.GetString(key).Length == 0)
            PlayerPrefs.SetString(key, createValue());
        return PlayerPrefs.GetString(key);
    }

    /// <summary>Creates the ID of a new session. <see cref="AnnounceSession"/> reports it.</summary>
    void StartSession()
    {
        SaveGameController.SessionID = Guid.NewGuid().ToString();
        Properties.SetValue(UserPropertiesTypes.SESSION_ID, SaveGameController.SessionID);
    }

    /// <summary>Sends an event with the session ID. If nothing listens to the event yet, it waits for the first listener.</summary>
    static void AnnounceSession() => EventManager.Instance.QueueEventUntilThereIsListener(new OnNewSessionID(SaveGameController.SessionID));

    /// <summary>
    /// Loads the player's ID for analytics, and the groups for A/B tests. If the account service can't be reached, uses its last answer, which is saved on this
    /// device.
    /// </summary>
    async Task GetUserAnalyticsID()
    {
        var result = await SendAccountRequest();
        if (result.IsSuccess)
            HvTestABTool.requestSucceeded = true;

        // there is no saved answer if the service has never been reached
        var accountJson = result.IsSuccess ? result.Text : PlayerPrefs.GetString(KEY_AUTH_CACHE);
        if (accountJson.Length == 0)
            return;

        // an answer that can't be read throws an exception here, so that it doesn't replace the saved one
        var account = GameJson.Deserialize<PlayerAccountResponse>(accountJson) ?? throw new InvalidDataException("the answer is empty");
        PlayerPrefs.SetString(KEY_AUTH_CACHE, accountJson);
        ApplyAccount(account);
    }

    /// <summary>Sets the player's ID for analytics, and the groups for A/B tests.</summary>
    static void ApplyAccount(PlayerAccountResponse account)
    {
        Properties.SetValue(UserPropertiesTypes.USER_ID, "client_" + account.id);
        HvTestABTool.OverrideSegments(account.segments);
        HvTestABTool.OverrideGroups(account.groups);
        if (account.groups.Count > 0)
            EventManager.Instance.QueueEventUntilThereIsListener(new OnUserAssignedToGroups(account.groups));
    }

    /// <summary>Asks the account service for the player's account.</summary>
    async Task<HttpResult> SendAccountRequest()
    {
        using var connection = new ServerConnection(World.Clock);
        List<KeyValuePair<string, string>> headers =
        [
            .. CustomHeadersController.ObtainHeaders(),
            new(RequestHeaderNames.BundleId, Constants.BUNDLE_ID),
            new(EnvironmentHeader, APIEndpoints.kindraEnv),
            new(RequestHeaderNames.UserToken, FirebaseController.UserToken),
            new(RequestHeaderNames.GameVersion, Constants.VERSION),
        ];
        var address = APIEndpoints.AccountAddress + USERID_ENDPOINT;
        return await World.TrackTask(connection.Send(HttpMethod.Get, address, headers, body: "", responseTimeLimit));
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!hasFocus)
        {
            unfocusTime = World.Time.RealSeconds;
            return;
        }

        // a player who has been away for long begins a new session
        var secondsInBackground = World.Time.RealSeconds - unfocusTime;
        if (secondsInBackground > BACKGROUND_NEW_SESSION)
        {
            StartSession();
            AnnounceSession();
        }
    }
}
