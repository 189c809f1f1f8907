namespace Vantor.Databases;

/// <summary>Holds all records of one settings section, each in a container of its own, and finds them by id.
/// Records from the server replace the stored ones with the same id.</summary>
/// <param name="section">The name of the settings section that contains the records.</param>
/// <param name="createContainer">Creates the container for the record with this id.</param>
public abstract class SettingsContainerDatabase<TContainer, TRecord>(string section, Func<string, TContainer> createContainer)
    : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
    where TContainer : SettingsScriptable<TRecord> where TRecord : BaseData, new()
{
    readonly List<TContainer> list = [];
    Dictionary<string, TContainer>? byId;

    /// <summary>True to use only the settings from the game's own files, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? ParentSettings { protected get; set; }

    /// <summary>All containers, each with one settings record.
    /// Containers with a record from the game's own files come before those with a record that only the server has sent.</summary>
    public IReadOnlyList<TContainer> RecordContainers
    {
        get
        {
            GetContainersById();
            return list;
        }
    }

    protected TContainer? FindContainer(string id) => GetContainersById().GetValueOrDefault(id);

    protected virtual IEnumerable<TRecord> ReadStoredRecords(SettingsFolder folder) => folder.ReadSection<List<TRecord>>(section);

    Dictionary<string, TContainer> GetContainersById()
    {
        if (byId is not null)
            return byId;

        byId = [];
        if (ParentSettings?.StoredSettingsFolder is { } folder)
        {
            foreach (var record in ReadStoredRecords(folder))
                FindOrCreate(record.id).EditorData = record;
            LinkRecords();
        }

        return byId;
    }

    TContainer FindOrCreate(string id)
    {
        if (byId!.TryGetValue(id, out var known))
            return known;

        var container = createContainer(id);
        list.Add(container);
        return byId[id] = container;
    }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => InitializeFromRemote(null);

    public void InitializeFromRemote(IEnumerable<TRecord>? serverRecords)
    {
        GetContainersById();
        // This line throws if a record is invalid. It comes first, so that nothing has changed yet in that case.
        var records = DictionaryFactory.CreateDictionaryById([.. useLocalSettings ? [] : serverRecords ?? []], static record => record.id);
        foreach (var container in list)
            container.Initialize();
        foreach (var (id, record) in records)
            FindOrCreate(id).Initialize(record);
        LinkRecords();
    }

    /// <summary>Sets references between the records, and calculates values from them. Is called whenever records have changed.</summary>
    protected virtual void LinkRecords() { }
}
