namespace Vantor;

/// <summary>Sets the IDs of the device, the installation and the session, and requests the player's groups for A/B tests from the account service.</summary>
public class InitializeCustomIDsController : InitializationSystem
{
    const double BACKGROUND_NEW_SESSION = 60;
    const string KEY_AUTH_CACHE = "AuthResponseCache";
    public const string KEY_INSTALL_DATE = "InstallDate";
    const string USERID_ENDPOINT = "kd-auth/v1/users/id";
    public const string KEY_INSTALL_ID = "InstallID";

    static readonly TimeSpan limit = TimeSpan.FromSeconds(15);

    static UserPropertiesData Properties => GameData.Get<RuntimeUserPropertiesScriptable>().Data;

    double unfocusTime;

    protected override async Task<bool> Initialize()
    {
        Properties.SetValue(UserPropertiesTypes.INSTALL_ID, GetOrCreatePreference(KEY_INSTALL_ID, static () => Guid.NewGuid().ToString()));
        Properties.SetValue(UserPropertiesTypes.INSTALL_DATE,
            GetOrCreatePreference(KEY_INSTALL_DATE, () => World.Clock.GetUtcNow().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)));
        StartSession();
        SaveGameController.DeviceUniqueID = PlayerPrefs.GetString(KEY_INSTALL_ID);
        Properties.SetValue(UserPropertiesTypes.VENDOR_ID, SaveGameController.DeviceUniqueID);
        try
        {
            await GetUserAnalyticsID();
        }
        catch (Exception failure)
        {
            // the game also starts if the account service fails, but without the player's groups for A/B tests
            Log.Exception(failure, "account service");
        }

        AnnounceSession();
        return true;
    }

    static string GetOrCreatePreference(string key, Func<string> createValue)
    {
        if (PlayerPrefs.GetString(key).Length == 0)
            PlayerPrefs.SetString(key, createValue());
        return PlayerPrefs.GetString(key);
    }

    void StartSession()
    {
        SaveGameController.SessionID = Guid.NewGuid().ToString();
        Properties.SetValue(UserPropertiesTypes.SESSION_ID, SaveGameController.SessionID);
    }

    /// <summary>Sends an event with the session ID. If nothing listens to the event yet, it waits for the first listener.</summary>
    static void AnnounceSession() => EventManager.Instance.QueueEventUntilThereIsListener(new OnNewSessionID(SaveGameController.SessionID));

    async Task GetUserAnalyticsID()
    {
        using var connection = new ServerConnection(World.Clock);
        var result = await World.TrackTask(connection.Send(HttpMethod.Get, APIEndpoints.AccountAddress + USERID_ENDPOINT,
        [
            .. CustomHeadersController.ObtainHeaders(),
            new(RequestHeaderNames.BundleId, Constants.BUNDLE_ID),
            new("x-kindra-env", APIEndpoints.kindraEnv),
            new(RequestHeaderNames.UserToken, FirebaseController.UserToken),
            new(RequestHeaderNames.GameVersion, Constants.VERSION),
        ], "", limit));
        HvTestABTool.requestSucceeded |= result.IsSuccess;
        var text = result.IsSuccess ? result.Text : PlayerPrefs.GetString(KEY_AUTH_CACHE);
        if (text.Length == 0)
            return;

        // throws if the answer can't be read, because an unreadable answer must not replace the saved one
        var answer = GameJson.Deserialize<PlayerAccountResponse>(text) ?? throw new InvalidDataException("the answer is empty");
        PlayerPrefs.SetString(KEY_AUTH_CACHE, text);
        Properties.SetValue(UserPropertiesTypes.USER_ID, "client_" + answer.id);
        HvTestABTool.OverrideSegments(answer.segments);
        HvTestABTool.OverrideGroups(answer.groups);
        if (answer.groups.Count > 0)
            EventManager.Instance.QueueEventUntilThereIsListener(new OnUserAssignedToGroups(answer.groups));
    }

    protected override void OnFocus(bool hasFocus)
    {
        if (!hasFocus)
            unfocusTime = World.Time.RealSeconds;
        else if (World.Time.RealSeconds - unfocusTime > BACKGROUND_NEW_SESSION)
        {
            StartSession();
            AnnounceSession();
        }
    }
}
