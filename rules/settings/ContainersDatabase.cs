namespace Vantor.Databases;

/// <summary>Holds a container for each record of one settings section, and finds it by its id. Records
/// from the server replace the stored ones with the same id.</summary>
/// <param name="section">The name of the settings section that lists the records.</param>
public abstract class ContainersDatabase<TContainer, TRecord>(string section, Func<string, TContainer> create)
    : BaseScriptableObject, IDatabaseScriptable, ISettingsPart
    where TContainer : SettingsScriptable<TRecord> where TRecord : BaseData, new()
{
    readonly List<TContainer> list = [];
    Dictionary<string, TContainer>? byId;

    /// <summary>True to use the stored records, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? Settings { protected get; set; }

    /// <summary>All containers. Those with a stored record come first, followed by those for records that only the server has sent.</summary>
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
        // This line comes first, because it throws if a record is invalid. Nothing has changed by then.
        var records = Lookup.ById([.. useLocalSettings ? [] : sent ?? []], static record => record.id);
        foreach (var container in list)
            container.Initialize();
        foreach (var (id, record) in records)
            FindOrCreate(id).Initialize(record);
        Link();
    }

    /// <summary>Sets references between the records, and values that are calculated from them.</summary>
    protected virtual void Link() { }
}
