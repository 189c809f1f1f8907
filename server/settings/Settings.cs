namespace Vantor.Server;

/// <summary>Reads the server's settings and other data. The sections of the settings folder are also sent to clients.</summary>
public sealed class Settings
{
    readonly string contentFolder;
    readonly SettingsFolder sections;

    // all settings; loaded together, because several requests may need them at the same time
    readonly Lazy<DatabaseGlobalSettingsScriptable> database;

    public Settings(string contentFolder)
    {
        this.contentFolder = contentFolder;
        sections = new(Path.Combine(contentFolder, "settings"), ReportProblem);
        database = new(() =>
        {
            var all = DatabaseGlobalSettingsScriptable.ReadStoredSettings(sections, ReportProblem);
            all.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
            return all;
        });
    }

    static void ReportProblem(string what, Exception? failure) => Console.Error.WriteLine($"{what}: {failure}");

    /// <summary>Loads all settings, so that the first player doesn't have to wait.</summary>
    public void LoadAll() => _ = database.Value;

    /// <summary>Returns the settings of one feature, by their type.</summary>
    public T Get<T>() where T : ISettingsPart => database.Value.Get<T>();

    /// <summary>Returns when the next game day starts. If it starts within a second, returns the start of the day after it.</summary>
    public DateTime GetNextDayStart(DateTime now) =>
        Get<SettingsGlobalGameplayScriptable>().Data.GetCurrentDailyResetDate(now + UsableBuildingExtensions.ClientClockTolerance + TimeSpan.FromTicks(1));

    public EconomyConfigData Economy => Get<SettingsEconomyConfigScriptable>().Data;

    /// <summary>The names of all sections of the settings that can be sent to clients.</summary>
    public string[] SectionNames => field ??= [.. sections.SectionNames];

    public byte[] ReadSectionJson(string section) => sections.ReadSectionJson(section);

    /// <summary>Checks player names and other texts for forbidden words.</summary>
    public Censor ForbiddenWords => field ??= new(Directory.EnumerateFiles(Path.Combine(contentFolder, "words"), "*.json")
        .SelectMany(static file => GameJson.Deserialize<string[]>(File.ReadAllText(file))!));

    /// <summary>The made-up players, whom real players meet in rankings and cities.</summary>
    public BotPlayers Bots => field ??= new(this);

    /// <summary>Returns a new copy of the state with which every player starts.</summary>
    public PlayerData ReadNewPlayerState() => NewPlayerTemplate.ReadNewPlayer(Path.Combine(contentFolder, "server"));

    /// <summary>Reads a data file that is never sent to clients.</summary>
    public T ReadServerData<T>(string name) => GameJson.Deserialize<T>(File.ReadAllText(Path.Combine(contentFolder, "server", name + ".json")))!;
}
