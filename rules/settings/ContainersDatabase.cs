namespace Vantor.Databases;

/// <summary>One container for each settings record of a kind, found by id. What the server leaves out keeps its stored record;
/// what the stored settings lack gets a new container.</summary>
/// <param name="section">The section of the configuration that lists the records.</param>
public abstract class ContainersDatabase<TContainer, TRecord>(string section, Func<string, TContainer> create) : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
    where TContainer : SettingsScriptable<TRecord> where TRecord : BaseData, new()
{
    readonly List<TContainer> list = [];
    Dictionary<string, TContainer>? byId;

    /// <summary>Keeps the stored records, whatever the server sends.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? Settings { protected get; set; }

    /// <summary>The stored ones first, then what only the server knows.</summary>
    public IReadOnlyList<TContainer> Containers
    {
        get
        {
            ReadStored();
            return list;
        }
    }

    protected TContainer? Find(string id) => ReadStored().GetValueOrDefault(id);

    protected virtual IEnumerable<TRecord> Stored(SettingsFolder folder) => folder.Read<List<TRecord>>(section);

    Dictionary<string, TContainer> ReadStored()
    {
        if (byId is not null)
            return byId;
        byId = [];
        if (Settings?.Folder is { } folder)
        {
            foreach (var record in Stored(folder))
                FindOrCreate(record.id).EditorData = record;
            Link();
        }
        return byId;
    }

    TContainer FindOrCreate(string id)
    {
        if (byId!.TryGetValue(id, out var known))
            return known;
        var container = create(id);
        list.Add(container);
        return byId[id] = container;
    }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => InitializeFromRemote(null);

    public void InitializeFromRemote(IEnumerable<TRecord>? sent)
    {
        ReadStored();
        // first of all the table: records that don't fit in change nothing
        var records = Lookup.ById([.. useLocalSettings ? [] : sent ?? []], static record => record.id);
        foreach (var container in list)
            container.Initialize();
        foreach (var (id, record) in records)
            FindOrCreate(id).Initialize(record);
        Link();
    }

    /// <summary>Derives what the records don't say themselves.</summary>
    protected virtual void Link() { }
}
