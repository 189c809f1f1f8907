namespace Vantor.Databases;

/// <summary>Holds all records of one settings section, and finds them by id. If the server sends records, they replace all stored ones.</summary>
/// <param name="section">The name of the settings section that contains the records.</param>
public abstract class SettingsRecordDatabase<T>(string section) : BaseScriptableObject, IDatabaseScriptable, ISettingsPart where T : BaseData
{
    List<T>? records;
    Dictionary<string, T>? byId;

    /// <summary>True to use the stored records, even if the server sends others.</summary>
    public bool useLocalSettings;

    public DatabaseGlobalSettingsScriptable? ParentSettings { protected get; set; }

    /// <summary>The records in the order in which the settings contain them.</summary>
    protected List<T> Records => records ??= ParentSettings?.StoredSettingsFolder?.ReadSection<List<T>>(section) ?? [];

    /// <summary>Returns the record with this id, or null if there is none. If there are several, returns the last one.</summary>
    protected T? FindRecord(string id)
    {
        byId ??= DictionaryFactory.CreateDictionaryById(Records, static record => record.id);
        return byId.GetValueOrDefault(id);
    }

    public bool IsLocalSettings() => useLocalSettings;

    public void InitializeFromLocal()
    {
        // the stored records are read again when they are next needed
        records = null;
        byId = null;
    }

    /// <summary>Replaces all records with those from the server. If the server has sent none, the current records stay.</summary>
    public void InitializeFromRemote(IEnumerable<T>? serverRecords)
    {
        if (useLocalSettings || serverRecords is null)
            return;

        // The dictionary is created before any field changes, because an invalid record causes an exception here.
        List<T> newRecords = [.. serverRecords];
        byId = DictionaryFactory.CreateDictionaryById(newRecords, static record => record.id);
        records = newRecords;
    }
}
