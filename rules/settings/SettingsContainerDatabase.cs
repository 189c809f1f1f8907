namespace Vantor.Databases;

/// <summary>Holds all records of one settings section, each in a container of its own, and finds them by id.
/// Records from the server replace the stored ones with the same id.</summary>
/// <param name="section">The name of the settings section that contains the records.</param>
/// <param name="createContainer">Creates the container for the record with this id.</param>
public abstract class SettingsContainerDatabase<TContainer, TRecord>(string section, Func<string, TContainer> createContainer)
    : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
    where TContainer : SettingsScriptable<TRecord> where TRecord : BaseData, new()
{
    readonly List<TContainer> containers = [];
    readonly Dictionary<string, TContainer> containersById = [];
    bool hasReadStoredRecords;

    /// <summary>True to use only the settings from the game's own files, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? ParentSettings { protected get; set; }

    /// <summary>All containers, each with one settings record.
    /// Containers with a record from the game's own files come before those with a record that only the server has sent.</summary>
    public IReadOnlyList<TContainer> RecordContainers
    {
        get
        {
            CreateContainersOnFirstUse();
            return containers;
        }
    }

    protected TContainer? FindContainer(string id)
    {
        CreateContainersOnFirstUse();
        return containersById.GetValueOrDefault(id);
    }

    protected virtual IEnumerable<TRecord> ReadStoredRecords(SettingsFolder folder) => folder.ReadSection<List<TRecord>>(section);

    /// <summary>Creates a container for each record in the game's own files. After the first call, does nothing.</summary>
    void CreateContainersOnFirstUse()
    {
        if (hasReadStoredRecords)
            return;

        hasReadStoredRecords = true;
        var folder = ParentSettings?.StoredSettingsFolder;
        if (folder is null)
            return;

        foreach (var storedRecord in ReadStoredRecords(folder))
        {
            var container = FindOrCreateContainer(storedRecord.id);
            container.EditorData = storedRecord;
        }

        LinkRecords();
    }

    TContainer FindOrCreateContainer(string id)
    {
        if (containersById.TryGetValue(id, out var knownContainer))
            return knownContainer;

        var newContainer = createContainer(id);
        containers.Add(newContainer);
        containersById.Add(id, newContainer);
        return newContainer;
    }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => InitializeFromRemote(null);

    /// <summary>Uses the records from the server, and the stored ones for all other ids.</summary>
    public void InitializeFromRemote(IEnumerable<TRecord>? serverRecords)
    {
        CreateContainersOnFirstUse();

        // an invalid record causes an exception here, before anything has changed
        TRecord[] usedServerRecords = useLocalSettings || serverRecords is null ? [] : [.. serverRecords];
        var recordsById = DictionaryFactory.CreateDictionaryById(usedServerRecords, static record => record.id);

        // a record that the server no longer sends is replaced with the stored one
        foreach (var container in containers)
            container.Initialize();
        foreach (var (id, record) in recordsById)
            FindOrCreateContainer(id).Initialize(record);
        LinkRecords();
    }

    /// <summary>Sets references between the records, and calculates values from them. Is called whenever records have changed.</summary>
    protected virtual void LinkRecords() { }
}
