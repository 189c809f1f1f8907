namespace Vantor.App;

/// <summary>Opens the player's data and starts the services and the game server, before the first scene. Reports crashes until it is disposed.</summary>
public sealed class GameStartUp : IDisposable
{
    const int maxLockAttempts = 15, lockRetryMilliseconds = 100;

    string folder = "";
    SamplePlayerProgress newPlayerProgress;
    TimeSpan clockOffset;
    bool newPlayersGetTutorial;
    FileStream? folderLock;
    CrashReporter? reporter;
    AnalyticsFileWriter? analyticsWriter;

    /// <summary>The error that kept the game from opening its files, or null if there was none.</summary>
    public StorageException? StartError { get; private set; }

    public static GameStartUp Current => World.Current.GetSingleton<GameStartUp>();

    /// <summary>True if new players start with a sample game, for which sign-in and consent are skipped.</summary>
    public bool UsesSamplePlayer => newPlayerProgress != SamplePlayerProgress.New;

    /// <summary>The default folder for the player's data. It may not exist yet.</summary>
    public static string DefaultDataFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Vantor");

    /// <summary>Returns the data folder of a player. Sample players have separate folders inside the real player's one.</summary>
    public static string GetDataFolder(SamplePlayerProgress? sampleProgress, string mainFolder) =>
        sampleProgress is null ? mainFolder : Path.Combine(mainFolder, "prepared", sampleProgress.Value.ToString().ToLowerInvariant());

    /// <param name="clockOffset">The time by which the game's clock is ahead of the system clock.</param>
    public static GameStartUp ConfigureAndStart(string dataFolder,
        SamplePlayerProgress newPlayerProgress = SamplePlayerProgress.New, TimeSpan clockOffset = default, bool newPlayersGetTutorial = false)
    {
        var start = Current;
        start.folder = dataFolder;
        start.newPlayerProgress = newPlayerProgress;
        start.clockOffset = clockOffset;
        start.newPlayersGetTutorial = newPlayersGetTutorial;
        start.TryStartServices();
        return start;
    }

    /// <summary>Opens the player's data and starts the services. Returns false if that fails; <see cref="StartError"/> then contains the error.</summary>
    public bool TryStartServices()
    {
        try
        {
            OpenDataFolder();
            StartIdentityAndPlatformServices();
            StartError = null;
        }
        catch (StorageException fault)
        {
            LogStartError(fault);
            StartError = fault;
            LoadLanguageForErrorMessage();
            return false;
        }

        StartGameServer();

        // uses the time of the splash screen
        Task.Run(PreloadJsonReaders).Forget();
        return true;
    }

    void LoadLanguageForErrorMessage()
    {
        PlayerPrefs.OpenReadOnly(Path.Combine(folder, "preferences.json"));
        StringTables.LoadSavedLanguage();
    }

    /// <summary>Locks the data folder for this process, and opens the files that the services need.</summary>
    void OpenDataFolder()
    {
        folderLock ??= LockFolder();
        ClockOffsetStorage.SaveClockOffset(folder, clockOffset);
        DataFolder.FolderPath = folder;
        reporter ??= new CrashReporter(DataFolder.GetFilePath("crashes.txt"));
        PlayerPrefs.Open(DataFolder.GetFilePath("preferences.json"));
    }

    /// <summary>Locks the data folder, so that no second process of the game writes to it. Waits a moment if another process is just ending.</summary>
    FileStream LockFolder()
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream(Path.Combine(folder, "open"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                var fault = StorageException.FromException(failure, folder);
                var isLockedByOtherProcess = fault.Error == StorageError.InUse;
                if (!isLockedByOtherProcess)
                    throw fault;
                if (attempt == maxLockAttempts)
                    throw new StorageException(StorageError.OpenTwice, folder);
            }

            Thread.Sleep(lockRetryMilliseconds);
        }
    }

    void StartIdentityAndPlatformServices()
    {
        var world = World.Current;
        var identity = new IdentityService(new ServerConnection(world.Clock), DataFolder.GetFilePath("identity.json"));

        DetermineRegion();
        StringTables.LoadSavedLanguage();

        FirebaseController.Auth = identity;
        var services = world.GetSingleton<PlatformServices>();
        services.Games = new LocalGamesService(DataFolder.GetFilePath("account"), () => identity.LastUsedAccountCredential);
        analyticsWriter = new AnalyticsFileWriter(DataFolder.GetFilePath("analytics.jsonl"), world.Clock, static () => SaveGameController.SessionID);
        services.EventAnalytics = analyticsWriter;
    }

    /// <summary>Determines and stores the player's region. Call this before the saved language is loaded, because that replaces the device's culture, from
    /// which the region is read.</summary>
    static void DetermineRegion() => _ = CustomHeadersController.Region;

    void LogStartError(StorageException fault)
    {
        // reports no exception if the game is already running, because this isn't a fault of the game
        if (fault.Error == StorageError.OpenTwice)
            Log.Info($"The game is already open in {folder}");
        else
            Log.Exception(fault, "start");
    }

    void StartGameServer()
    {
        var server = new SceneObject("game server");
        server.KeepAcrossScenes();
        server.Add<LocalServer>(local =>
        {
            local.dataFolder = DataFolder.GetFilePath("server");
            local.newPlayerProgress = newPlayerProgress;
            local.newPlayersGetTutorial = newPlayersGetTutorial;
            local.clockOffset = clockOffset;
        });
    }

    public void Dispose()
    {
        analyticsWriter?.Dispose();
        PlayerPrefs.SaveNow();
        reporter?.Dispose();
        folderLock?.Dispose();
        folderLock = null;
    }

    /// <summary>Reads some JSON data during the splash screen, because the first use of each JSON reader takes long.</summary>
    static void PreloadJsonReaders()
    {
        DatabaseGlobalSettingsScriptable.ReadStoredSettings(new SettingsFolder(ContentFolder.GetSubfolderPath("settings")));
        GameJson.Deserialize<PlayerData>(GameJson.Serialize(new PlayerData()));
        GameSerializer.ParseResponse<ResponseAllConfigs>("{}");
    }
}
