namespace Vantor.App;

/// <summary>Opens the player's data and starts the services and the game server, before the first scene. Reports crashes until it is disposed.</summary>
public sealed class StartUp : IDisposable
{
    const int mostTries = 15;

    string folder = "";
    SampleProgress newPlayersAre;
    TimeSpan ahead;
    bool newPlayersAreTaught;
    FileStream? folderLock;
    CrashReporter? reporter;
    AnalyticsDiary? diary;

    /// <summary>The error that kept the game from opening its files, or null if there was none.</summary>
    public StorageFault? Fault { get; private set; }

    public static StartUp Now => World.Current.Slot<StartUp>();

    /// <summary>True if new players start with a sample game, for which sign-in and consent are skipped.</summary>
    public bool IsPlayerPrepared => newPlayersAre != SampleProgress.New;

    /// <summary>The default folder for the player's data.</summary>
    public static string UsualFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Vantor");

    /// <summary>Returns the folder for a sample player, which is separate from that of the real player.</summary>
    public static string FolderOf(SampleProgress? player, string folder) =>
        player is null ? folder : Path.Combine(folder, "prepared", player.Value.ToString().ToLowerInvariant());

    /// <param name="ahead">How far the game's clock is ahead of the system clock.</param>
    public static StartUp Begin(string folder, SampleProgress newPlayersAre = SampleProgress.New, TimeSpan ahead = default, bool newPlayersAreTaught = false)
    {
        var start = Now;
        (start.folder, start.newPlayersAre, start.ahead, start.newPlayersAreTaught) = (folder, newPlayersAre, ahead, newPlayersAreTaught);
        start.Try();
        return start;
    }

    /// <summary>Opens the player's data and starts the services. Returns false if that fails; <see cref="Fault"/> then contains the error.</summary>
    public bool Try()
    {
        var world = World.Current;
        try
        {
            folderLock ??= TakeFolder();
            FolderTime.Keep(folder, ahead);
            DataFolder.Path = folder;
            reporter ??= new CrashReporter(DataFolder.File("crashes.txt"));
            PlayerPrefs.Open(DataFolder.File("preferences.json"));
            var identity = new IdentityService(new ServerConnection(world.Clock), DataFolder.File("identity.json"));
            // reads the region before the game's language replaces the device's culture
            _ = CustomHeadersController.Region;
            StringTables.KeepLanguage();
            FirebaseController.Auth = identity;
            var services = world.Slot<OutsideServices>();
            services.Games = new DeviceAccount(DataFolder.File("account"), () => identity.AccountCredential);
            services.Events = diary = new AnalyticsDiary(DataFolder.File("analytics.jsonl"), world.Clock, static () => SaveGameController.SessionID);
            Fault = null;
        }
        catch (StorageFault fault)
        {
            // a second start of the game isn't an error, so no exception is reported
            if (fault.Trouble == StorageTrouble.OpenTwice)
                Log.Info($"The game is already open in {folder}");
            else
                Log.Exception(fault, "start");
            Fault = fault;
            PlayerPrefs.Borrow(Path.Combine(folder, "preferences.json"));
            StringTables.KeepLanguage();
            return false;
        }

        var server = new SceneObject("game server");
        server.KeepAcrossScenes();
        server.Add<LocalServer>(local =>
        {
            local.dataFolder = DataFolder.File("server");
            local.newPlayersAre = newPlayersAre;
            local.newPlayersAreTaught = newPlayersAreTaught;
            local.ahead = ahead;
        });
        Task.Run(ReadOnce).Forget();
        return true;
    }

    /// <summary>Locks the folder, so that no second game writes to it. If another game is just ending, waits for it.</summary>
    FileStream TakeFolder()
    {
        for (var tries = 1; ; tries++)
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream(Path.Combine(folder, "open"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                var fault = StorageFault.Of(failure, folder);
                if (fault.Trouble != StorageTrouble.InUse)
                    throw fault;
                if (tries == mostTries)
                    throw new StorageFault(StorageTrouble.OpenTwice, folder);
                Thread.Sleep(100);
            }
    }

    public void Dispose()
    {
        diary?.Dispose();
        PlayerPrefs.Close();
        reporter?.Dispose();
        folderLock?.Dispose();
        folderLock = null;
    }

    /// <summary>Reads one record of each type in advance, because the first one takes long. This happens during the splash screen.</summary>
    static void ReadOnce()
    {
        DatabaseGlobalSettingsScriptable.ReadStored(new SettingsFolder(ContentFolder.Find("settings")));
        GameJson.Read<PlayerData>(GameJson.Write(new PlayerData()));
        GameSerializer.Parse<ResponseAllConfigs>("{}");
    }
}
