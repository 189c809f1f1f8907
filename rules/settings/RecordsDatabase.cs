namespace Vantor.Databases;

/// <summary>All records of one settings section, found by their id. The server's records replace all stored ones.</summary>
/// <param name="section">The name of the settings section that lists the records.</param>
public abstract class RecordsDatabase<T>(string section) : BaseScriptableObject, IDatabaseScriptable, ISettingsPart where T : BaseData
{
    List<T>? records;
    Dictionary<string, T>? byId;

    /// <summary>True to use the stored records, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? Settings { protected get; set; }

    /// <summary>The records in the order of the settings.</summary>
    protected List<T> Records => records ??= Settings?.Folder?.Read<List<T>>(section) ?? [];

    /// <summary>If several records have the same id, the last one is returned.</summary>
    protected T? Find(string id) => (byId ??= Lookup.ById(Records, static record => record.id)).GetValueOrDefault(id);

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal() => (records, byId) = (null, null);

    public void InitializeFromRemote(IEnumerable<T>? sent)
    {
        if (useLocalSettings || sent is null)
            return;
        List<T> all = [.. sent];
        // The table is created first, because this throws if a record is invalid. Nothing has changed by then.
        (byId, records) = (Lookup.ById(all, static record => record.id), all);
    }
}
