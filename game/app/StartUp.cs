namespace Vantor.App;

/// <summary>What the whole game needs before its first scene: the things kept on this device, the services, the game server.</summary>
public static class StartUp
{
    /// <summary>The folder that the game uses when nobody names another.</summary>
    public static string UsualFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Vantor");

    /// <summary>Where a prepared player lives, apart from the one who plays.</summary>
    public static string FolderOf(SampleProgress? player) =>
        player is null ? UsualFolder : Path.Combine(UsualFolder, "prepared", player.Value.ToString().ToLowerInvariant());

    /// <summary>The result reports crashes until it is disposed.</summary>
    public static IDisposable Begin(World world, string folder, SampleProgress newPlayersAre = SampleProgress.New)
    {
        DataFolder.Path = folder;
        var reporter = new CrashReporter(DataFolder.File("crashes.txt"));
        PlayerPrefs.Open(DataFolder.File("preferences.json"));
        // found now: the language of the game takes the place of the device's culture
        _ = CustomHeadersController.Region;
        StringTables.KeepLanguage();
        FirebaseController.Auth = new IdentityService(new ServerConnection(world.Clock), DataFolder.File("identity.json"));
        world.Slot<OutsideServices>().Games = new DeviceAccount(DataFolder.File("account"));

        var server = new SceneObject("game server");
        server.KeepAcrossScenes();
        server.Add<LocalServer>(local =>
        {
            local.dataFolder = DataFolder.File("server");
            local.newPlayersAre = newPlayersAre;
        });
        Task.Run(ReadOnce).Forget();
        return reporter;
    }

    /// <summary>The first record of a kind takes long to read. While the splash is seen nobody waits for it.</summary>
    static void ReadOnce()
    {
        DatabaseGlobalSettingsScriptable.ReadStored(new SettingsFolder(ContentFolder.Find("settings")));
        GameJson.Read<PlayerData>(GameJson.Write(new PlayerData()));
        GameSerializer.Parse<ResponseAllConfigs>("{}");
    }
}
