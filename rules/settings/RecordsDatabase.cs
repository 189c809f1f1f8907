namespace Vantor.Databases;

/// <summary>Settings records of one kind, found by id: the server's or, without them, the stored ones.</summary>
/// <param name="section">The section of the configuration that lists them.</param>
public abstract class RecordsDatabase<T>(string section) : BaseScriptableObject, IDatabaseScriptable, ISettingsPart where T : BaseData
{
    List<T>? records;
    Dictionary<string, T>? byId;

    /// <summary>Keeps the stored records, whatever the server sends.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? Settings { protected get; set; }

    /// <summary>In the order of the configuration.</summary>
    protected List<T> Records => records ??= Settings?.Folder?.Read<List<T>>(section) ?? [];

    /// <summary>Of two records with one id the later counts.</summary>
    protected T? Find(string id) => (byId ??= Lookup.ById(Records, static record => record.id)).GetValueOrDefault(id);

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => (records, byId) = (null, null);

    public void InitializeFromRemote(IEnumerable<T>? sent)
    {
        if (useLocalSettings || sent is null)
            return;
        List<T> all = [.. sent];
        // first of all the table: records that don't fit in change nothing
        (byId, records) = (Lookup.ById(all, static record => record.id), all);
    }
}
