namespace Vantor.App;

/// <summary>What the whole game needs before its first scene: the things kept on this device, the services, the game server.
/// It reports crashes until it is disposed.</summary>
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

    /// <summary>What keeps the game from its files; null when it can begin.</summary>
    public StorageFault? Fault { get; private set; }

    public static StartUp Now => World.Current.Slot<StartUp>();

    /// <summary>Whoever begins in this folder has come some way already: he has signed in and agreed long ago.</summary>
    public bool IsPlayerPrepared => newPlayersAre != SampleProgress.New;

    /// <summary>The folder that the game uses when nobody names another.</summary>
    public static string UsualFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Vantor");

    /// <summary>Where a prepared player lives, apart from the one who plays in the same folder.</summary>
    public static string FolderOf(SampleProgress? player, string folder) =>
        player is null ? folder : Path.Combine(folder, "prepared", player.Value.ToString().ToLowerInvariant());

    /// <param name="ahead">How far this world's clock is ahead of the machine's.</param>
    public static StartUp Begin(string folder, SampleProgress newPlayersAre = SampleProgress.New, TimeSpan ahead = default, bool newPlayersAreTaught = false)
    {
        var start = Now;
        (start.folder, start.newPlayersAre, start.ahead, start.newPlayersAreTaught) = (folder, newPlayersAre, ahead, newPlayersAreTaught);
        start.Try();
        return start;
    }

    /// <summary>Opens what the game keeps; false when something is in the way, which <see cref="Fault"/> names.</summary>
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
            // found now: the language of the game takes the place of the device's culture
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
            // a second start fails at nothing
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

    /// <summary>Keeps the folder to this game: two of them would write over each other. One that is just ending is waited for.</summary>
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

    /// <summary>The first record of a kind takes long to read. While the splash is seen nobody waits for it.</summary>
    static void ReadOnce()
    {
        DatabaseGlobalSettingsScriptable.ReadStored(new SettingsFolder(ContentFolder.Find("settings")));
        GameJson.Read<PlayerData>(GameJson.Write(new PlayerData()));
        GameSerializer.Parse<ResponseAllConfigs>("{}");
    }
}
