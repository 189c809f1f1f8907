namespace Vantor.Server;

/// <summary>Reads the server's settings and other data. The sections of the settings folder are also sent to clients.</summary>
public sealed class Settings
{
    readonly string contentFolder;
    readonly SettingsFolder sections;

    /// <summary>All settings. They are loaded at their first use, and all together, because several requests may need them at the same time.</summary>
    readonly Lazy<DatabaseGlobalSettingsScriptable> allSettings;

    public Settings(string contentFolder)
    {
        this.contentFolder = contentFolder;
        sections = new(Path.Combine(contentFolder, "settings"), ReportProblem);
        allSettings = new(LoadAllSettings);
    }

    DatabaseGlobalSettingsScriptable LoadAllSettings()
    {
        var loadedSettings = DatabaseGlobalSettingsScriptable.ReadStoredSettings(sections, ReportProblem);
        loadedSettings.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
        return loadedSettings;
    }

    static void ReportProblem(string description, Exception? failure) => Console.Error.WriteLine($"{description}: {failure}");

    /// <summary>Loads all settings, so that the first player doesn't have to wait.</summary>
    public void LoadAll() => _ = allSettings.Value;

    /// <summary>Returns the settings of one feature, by their type.</summary>
    public T Get<T>() where T : ISettingsPart => allSettings.Value.Get<T>();

    /// <summary>Returns when the next game day starts. If it starts within a second, returns the start of the day after it.</summary>
    public DateTime GetNextDayStart(DateTime now)
    {
        var clientTime = now + UsableBuildingExtensions.ClientClockTolerance;
        return Get<SettingsGlobalGameplayScriptable>().Data.GetCurrentDailyResetDate(clientTime + TimeSpan.FromTicks(1));
    }

    public EconomyConfigData Economy => Get<SettingsEconomyConfigScriptable>().Data;

    /// <summary>The names of all sections of the settings that can be sent to clients.</summary>
    public string[] SectionNames => field ??= [.. sections.SectionNames];

    public byte[] ReadSectionJson(string section) => sections.ReadSectionJson(section);

    /// <summary>Checks player names and other texts for forbidden words.</summary>
    public Censor ForbiddenWords => field ??= new(ReadForbiddenWords());

    IEnumerable<string> ReadForbiddenWords()
    {
        var files = Directory.EnumerateFiles(Path.Combine(contentFolder, "words"), "*.json");
        return files.SelectMany(static file => GameJson.Deserialize<string[]>(File.ReadAllText(file))!);
    }

    /// <summary>The made-up players, whom real players meet in rankings and cities.</summary>
    public BotPlayers Bots => field ??= new(this);

    /// <summary>Returns a new copy of the state with which every player starts.</summary>
    public PlayerData ReadNewPlayerState() => NewPlayerTemplate.ReadNewPlayer(Path.Combine(contentFolder, "server"));

    /// <summary>Reads a data file that is never sent to clients.</summary>
    public T ReadServerData<T>(string name)
    {
        var path = Path.Combine(contentFolder, "server", name + ".json");
        return GameJson.Deserialize<T>(File.ReadAllText(path))!;
    }
}
