namespace Vantor.Databases;

/// <summary>Everything that the configuration fills, for client and server alike.</summary>
public class DatabaseGlobalSettingsScriptable : BaseScriptableObject, IDatabaseScriptable
{
    readonly Dictionary<Type, ISettingsPart> parts = Kinds.Make<ISettingsPart>().ToDictionary(static part => part.GetType());

    /// <summary>Keeps the stored records, whatever the server sends.</summary>
    public bool useLocalSettings;

    readonly Action<string, Exception?>? report;

    /// <param name="folder">The stored settings; without them all records begin empty.</param>
    /// <param name="report">Told of settings that can't be read or don't fit together.</param>
    public DatabaseGlobalSettingsScriptable(SettingsFolder? folder = null, Action<string, Exception?>? report = null)
    {
        (Folder, this.report) = (folder, report);
        foreach (var part in parts.Values)
            part.Settings = this;
    }

    /// <summary>All stored settings, read at once and not at their first use.</summary>
    public static DatabaseGlobalSettingsScriptable ReadStored(SettingsFolder folder, Action<string, Exception?>? report = null)
    {
        var all = new DatabaseGlobalSettingsScriptable(folder, report);
        all.InitializeFromLocal();
        foreach (var database in all.parts.Values.OfType<IDatabaseScriptable>())
            database.InitializeFromLocal();
        return all;
    }

    public SettingsFolder? Folder { get; }

    public IEnumerable<ISettingsPart> Parts => parts.Values;

    public IEnumerable<ISettingsSection> Sections => parts.Values.OfType<ISettingsSection>();

    internal void Report(string fault, Exception? failure = null) => report?.Invoke(fault, failure);

    public T Get<T>() where T : ISettingsPart => (T)parts[typeof(T)];

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal()
    {
        foreach (var container in Sections)
            HandOver(container, null);
    }

    /// <summary>Reads what the server sent, each section by itself. The first time takes a while: it may run on another thread.</summary>
    public (ISettingsSection Container, BaseData? Record)[] Read(ResponseAllConfigs configs) =>
        [.. Sections.AsParallel().Select(container => (container, ReadOne(container, configs)))];

    /// <summary>A section that can't be read is reported by name, and its stored record serves.</summary>
    BaseData? ReadOne(ISettingsSection container, ResponseAllConfigs configs)
    {
        try
        {
            return container.Read(configs.sections.TryGetValue(container.Section, out var json) ? json : null);
        }
        catch (Exception failure)
        {
            Report($"settings \"{container.Section}\"", failure);
            return null;
        }
    }

    /// <summary>Gives each container its record; those without one serve their stored records.</summary>
    public void InitializeFromRemote((ISettingsSection Container, BaseData? Record)[] records)
    {
        if (useLocalSettings)
            InitializeFromLocal();
        else
            foreach (var (container, record) in records)
                HandOver(container, record);
    }

    /// <summary>A record that its container can't use is reported by name, and the stored one serves. If that fails too,
    /// the others go on all the same.</summary>
    void HandOver(ISettingsSection container, BaseData? record)
    {
        try
        {
            container.Initialize(record);
        }
        catch (Exception failure) when (report is not null)
        {
            Report($"settings \"{container.Section}\"", failure);
            if (record is not null)
                HandOver(container, null);
        }
    }
}
