namespace Vantor.Databases;

/// <summary>All settings of the game, for client and server. Each part of the settings has a container of its own.</summary>
public class DatabaseGlobalSettingsScriptable : BaseScriptableObject, IDatabaseScriptable
{
    readonly Dictionary<Type, ISettingsPart> parts = ImplementationFinder.CreateAll<ISettingsPart>().ToDictionary(static part => part.GetType());

    /// <summary>True to use the stored settings, even if the server sends others.</summary>
    public bool useLocalSettings;

    readonly Action<string, Exception?>? report;

    /// <param name="folder">The folder with the settings that are stored with the game. Without it, all settings are empty at first.</param>
    /// <param name="report">Is called if settings can't be read or contradict each other.</param>
    public DatabaseGlobalSettingsScriptable(SettingsFolder? folder = null, Action<string, Exception?>? report = null)
    {
        StoredSettingsFolder = folder;
        this.report = report;
        foreach (var part in parts.Values)
            part.ParentSettings = this;
    }

    /// <summary>Reads all stored settings immediately, instead of each section when it is first needed.</summary>
    public static DatabaseGlobalSettingsScriptable ReadStoredSettings(SettingsFolder folder, Action<string, Exception?>? report = null)
    {
        var settings = new DatabaseGlobalSettingsScriptable(folder, report);
        settings.InitializeFromLocal();
        foreach (var database in settings.SettingsParts.OfType<IDatabaseScriptable>())
            database.InitializeFromLocal();
        return settings;
    }

    public SettingsFolder? StoredSettingsFolder { get; }

    public IEnumerable<ISettingsPart> SettingsParts => parts.Values;

    public IEnumerable<ISettingsSection> SectionContainers => parts.Values.OfType<ISettingsSection>();

    internal void ReportProblem(string problem, Exception? failure = null) => report?.Invoke(problem, failure);

    public T Get<T>() where T : ISettingsPart => (T)parts[typeof(T)];

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal()
    {
        foreach (var container in SectionContainers)
            InitializeContainer(container, record: null);
    }

    /// <summary>Converts the server's settings to records, but doesn't apply them yet.
    /// The first call takes some time, but this method can run on any thread.</summary>
    public (ISettingsSection Container, BaseData? Record)[] ReadSections(ResponseAllConfigs configs) =>
        [.. SectionContainers.AsParallel().Select(container => (container, ReadSection(container, configs)))];

    /// <summary>Converts one section of the server's settings to a record.
    /// If this fails, reports the error and returns null, so that the stored settings are used.</summary>
    BaseData? ReadSection(ISettingsSection container, ResponseAllConfigs configs)
    {
        try
        {
            var isSent = configs.sections.TryGetValue(container.SectionName, out var json);
            return container.ParseSection(isSent ? json : null);
        }
        catch (Exception failure)
        {
            ReportProblem($"settings \"{container.SectionName}\"", failure);
            return null;
        }
    }

    /// <summary>Uses these records as the current settings. Containers whose record is null use the settings that are stored with the game.</summary>
    public void InitializeFromRemote((ISettingsSection Container, BaseData? Record)[] records)
    {
        if (useLocalSettings)
        {
            InitializeFromLocal();
            return;
        }

        foreach (var (container, record) in records)
            InitializeContainer(container, record);
    }

    /// <summary>Gives a container its new record. If the record is null, the container uses the settings that are stored with the game.
    /// If the container can't use the record, reports the error, and gives it the stored settings instead.</summary>
    void InitializeContainer(ISettingsSection container, BaseData? record)
    {
        try
        {
            container.Initialize(record);
        }
        catch (Exception failure) when (report is not null)
        {
            ReportProblem($"settings \"{container.SectionName}\"", failure);

            // if the record is null, the stored settings were already used
            if (record is not null)
                InitializeContainer(container, record: null);
        }
    }
}
