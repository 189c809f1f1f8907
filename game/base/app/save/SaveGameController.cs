namespace Vantor;

/// <summary>Loads the player's game state from the server, and saves the records that exist on this device only.</summary>
public class SaveGameController : InitializationSystem
{
    const string SAVE_FILE_NAME = "vantor4_v2.sv";

    /// <summary>Seconds between two automatic saves.</summary>
    const float INTERVAL_BETWEEN_AUTO_SAVES = 120;
    const int maxRetries = 5;

    static PlayerSession Ids => World.Current.GetSingleton<PlayerSession>();

    readonly RuntimePlayerDataScriptable playerData = GameData.Get<RuntimePlayerDataScriptable>();
    readonly LocalSaveContainer localSave = new();
    readonly Listeners listeners = new();

    /// <summary>Seconds until the next automatic save.</summary>
    float timerAutoSave = INTERVAL_BETWEEN_AUTO_SAVES;

    /// <summary>True if another player was the last one to use this device before the current start of the game.</summary>
    public bool HasPlayerChanged { get; private set; }

    /// <summary>The ID of the loaded player. Empty until one is loaded.</summary>
    public static string UserID
    {
        get => Ids.UserID;
        set => Ids.UserID = value;
    }

    public static string DeviceUniqueID
    {
        get => Ids.DeviceUniqueID;
        set => Ids.DeviceUniqueID = value;
    }

    public static string SessionID
    {
        get => Ids.SessionID;
        set => Ids.SessionID = value;
    }

    /// <summary>
    /// Adds listeners that save immediately when the privacy settings or the language change, so that these changes aren't lost if the game is killed.
    /// </summary>
    protected override void OnCreated()
    {
        listeners.Add<OnChangedPrivacy>(_ => Save());
        StringTables.TextsChanged += Save;
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StringTables.TextsChanged -= Save;
    }

    /// <summary>Loads the player's record from the server, and adds the parts of it that only this device saves.</summary>
    protected override async Task<bool> Initialize()
    {
        var player = await RequestPlayer();
        SetPlayer(player);
        AddLocalRecords(player);
        TellPlayerAboutRestoredBackup();
        if (player.serverTime is { } serverTime)
            GameTimeController.SetServerCurrentTime(serverTime);
        timerAutoSave = INTERVAL_BETWEEN_AUTO_SAVES;
        return true;
    }

    /// <summary>Reads the save file into the player's record. The purchases in this file are then replaced with those from the server.</summary>
    void AddLocalRecords(PlayerData player)
    {
        var storeDataFromServer = player.playerStoreData;

        // this also replaces the player's store data
        ReadLocalSave();
        var storeDataFromFile = player.playerStoreData;
        storeDataFromFile.UpdatePurchases(storeDataFromServer);

        // the game may have been closed before it could reset some offers of the store
        storeDataFromFile.FinishScheduledResets();
    }

    /// <summary>Replaces the current player's record with the one from the server.</summary>
    void SetPlayer(PlayerData player)
    {
        // keep the mystery boxes that the player hasn't seen yet
        var isSamePlayer = player.id == UserID;
        if (isSamePlayer)
            player.mysteryboxData.InsertRange(0, playerData.Data.mysteryboxData);

        playerData.Data = player;
        UserID = player.id;

        // from now on, the answers of the server can change the record again
        World.Scenes.Find<GameUpdateController>()?.AcceptUpdates();
    }

    /// <summary>Tells the player if the server has restored an older backup. Does so only once, even if the game restarts.</summary>
    void TellPlayerAboutRestoredBackup()
    {
        if (FirebaseController.Auth is { HasServerRestoredBackup: true } && !Ids.HasCheckedForRestoredBackup)
            Send(new OnOlderBackupLoaded());
        Ids.HasCheckedForRestoredBackup = true;
    }

    /// <summary>Loads the player's record from the server. If that fails, shows the disconnection screen and stops the game's start.</summary>
    async Task<PlayerData> RequestPlayer()
    {
        var request = new GetAPIWebRequest(EndpointType.GetPlayerGameState)
        {
            canFail = true,
            canFailAutoRetriesCount = maxRetries,
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.ServerTime),
        };
        var result = await request.Request<GameResponseBase>();
        var player = result.isSuccess ? await ParsePlayer(result.response.responseText) : null;
        if (player is not null)
            return player;

        // the next start loads the signed-in player, even if another one was requested this time
        FirebaseController.forceUserId = null;
        throw ShowLoadFailure(result.response);
    }

    /// <summary>Shows on the disconnection screen why the player's record couldn't be loaded. Throw the returned exception to stop the game's start.</summary>
    OperationCanceledException ShowLoadFailure(WebRequestController.WebRequestResponse response)
    {
        // the server may have been unable to read or write one of its files
        if (ServerError.ParseServerStorageException(response.responseText) is { } fileFault)
            return ShowDisconnectionScreen(fileFault.Path, (int)fileFault.Error);

        var message = $"Failed to load GameState on SaveGameController.\n{response.responseText}\n{response.responseInfoMessage}";
        return ShowDisconnectionScreen(message, (int)response.responseCode);
    }

    /// <summary>Reads a player's record from its JSON text. Returns null if the text doesn't contain one.</summary>
    static async Task<PlayerData?> ParsePlayer(string text)
    {
        try
        {
            var player = await BackgroundWork.Run(() => GameJson.Deserialize<PlayerData>(text));
            return player is { id.Length: > 0 } ? player : null;
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "game state");
            return null;
        }
    }

    static string SaveFilePath => DataFolder.GetFilePath(SAVE_FILE_NAME);

    /// <summary>Reads the records that exist on this device only. Creates new ones if the file is missing or damaged.</summary>
    void ReadLocalSave()
    {
        var file = SaveFilePath;
        var isIntact = TryReadLocalSave(file);

        // keeps a damaged file under another name, because it may still be repaired
        if (!isIntact)
            AtomicFile.RenameDamagedFile(file);
    }

    /// <summary>Reads the save file. Returns false if it is damaged.</summary>
    bool TryReadLocalSave(string file)
    {
        try
        {
            var saved = ReadSaveFile(file);
            var isIntact = localSave.ReadJson(saved.json);
            if (!isIntact)
                return false;

            HasPlayerChanged = saved.playerId.Length > 0 && saved.playerId != UserID;
            if (HasPlayerChanged)
                ResetAllExceptPreferences();
            return true;
        }
        catch (StorageException fault)
        {
            // stops the game's start, because the next save would overwrite the file that couldn't be read
            throw ShowDisconnectionScreen(fault.Path, (int)fault.Error);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "local save");
            ResetRecords();
            return false;
        }
    }

    /// <summary>Returns the content of the save file. Without a file, it contains no records.</summary>
    static LocalSaveContainerString ReadSaveFile(string file)
    {
        var text = file.Length > 0 ? AtomicFile.ReadTextIfExists(file) : null;
        return GameJson.Deserialize<LocalSaveContainerString>(text ?? "") ?? new();
    }

    /// <summary>Replaces all records of this device with new ones.</summary>
    void ResetRecords() => localSave.ReadJson("");

    /// <summary>
    /// Resets the records of another player who has used this device before, such as map pins that have already disappeared. Keeps the preferences.
    /// </summary>
    void ResetAllExceptPreferences()
    {
        var preferencesContainer = GameData.Get<RuntimePlayerConfigsScriptable>();
        var preferences = preferencesContainer.Data;
        ResetRecords();
        preferencesContainer.Data = preferences;
    }

    /// <summary>Saves the records that exist on this device only. Does nothing until they are loaded.</summary>
    public void Save()
    {
        // the path is empty if the game shouldn't save anything on this device
        var areRecordsLoaded = initializationState.Data.hasCompletedInitialization;
        if (!areRecordsLoaded || SaveFilePath.Length == 0)
            return;

        try
        {
            var saved = new LocalSaveContainerString { playerId = UserID, json = localSave.WriteJson() };
            AtomicFile.Write(SaveFilePath, Encoding.UTF8.GetBytes(GameJson.Serialize(saved)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "local save");
        }
    }

    protected override void OnStep()
    {
        if (!initializationState.Data.hasCompletedInitialization)
            return;

        timerAutoSave -= World.Time.DeltaSeconds;
        if (timerAutoSave > 0)
            return;

        timerAutoSave = INTERVAL_BETWEEN_AUTO_SAVES;
        Save();
    }

    protected override void OnQuit() => Save();

    protected override void OnFocus(bool hasFocus)
    {
        if (!hasFocus)
            Save();
    }

    /// <summary>The content of the save file.</summary>
    sealed class LocalSaveContainerString
    {
        /// <summary>The ID of the player to whom the records belong. Empty in files of older versions.</summary>
        public string playerId = "";
        public string json = "";
    }
}
