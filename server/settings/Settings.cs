namespace Vantor.Server;

/// <summary>The data by which the server plays. The sections of its settings folder are also what it sends to its players.</summary>
public sealed class Settings
{
    readonly string contentFolder;
    readonly SettingsFolder sections;

    // many requests ask at once, so everything is read before the first of them sees it
    readonly Lazy<DatabaseGlobalSettingsScriptable> database;

    public Settings(string contentFolder)
    {
        this.contentFolder = contentFolder;
        sections = new(Path.Combine(contentFolder, "settings"), Report);
        database = new(() =>
        {
            var all = DatabaseGlobalSettingsScriptable.ReadStored(sections, Report);
            all.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
            return all;
        });
    }

    static void Report(string what, Exception? failure) => Console.Error.WriteLine($"{what}: {failure}");

    /// <summary>Reads everything, so that the first player doesn't wait for it.</summary>
    public void Prepare() => _ = database.Value;

    /// <summary>The container or database of a feature.</summary>
    public T Get<T>() where T : ISettingsPart => database.Value.Get<T>();

    /// <summary>When the next day begins. What is about to begin has begun.</summary>
    public DateTime GetNextReset(DateTime now) => Get<SettingsGlobalGameplayScriptable>().Data.GetCurrentDailyResetDate(now + BuildingsAtWork.Patience + TimeSpan.FromTicks(1));

    public EconomyConfigData Economy => Get<SettingsEconomyConfigScriptable>().Data;

    /// <summary>The sections that can be sent, by name.</summary>
    public string[] Sections => field ??= [.. sections.Sections];

    public byte[] ReadJson(string section) => sections.ReadJson(section);

    /// <summary>What players may not call themselves.</summary>
    public Censor ForbiddenWords => field ??= new(Directory.EnumerateFiles(Path.Combine(contentFolder, "words"), "*.json")
        .SelectMany(static file => GameJson.Read<string[]>(File.ReadAllText(file))!));

    /// <summary>Everybody else in the world.</summary>
    public People People => field ??= new(this);

    /// <summary>A fresh copy of what every player begins with.</summary>
    public PlayerData ReadStart() => PlayerStart.Read(Path.Combine(contentFolder, "server"));

    /// <summary>Data that no client is sent.</summary>
    public T ReadOwn<T>(string name) => GameJson.Read<T>(File.ReadAllText(Path.Combine(contentFolder, "server", name + ".json")))!;
}
