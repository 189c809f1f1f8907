namespace Vantor.Server;

/// <summary>Gives access to the records that all players share, by type and key. Changes are saved together with those of the player whose operation made them.
/// Only one operation at a time can use these records.</summary>
public sealed class SharedRecords(GameDatabase database)
{
    readonly Lock operationLock = new();

    /// <summary>All records of each type that has been used so far, by their keys.</summary>
    readonly Dictionary<Type, Dictionary<string, TrackedRecord>> kinds = [];

    readonly HashSet<(Type Kind, string Key)> inUse = [];

    /// <summary>Returns the record with this key; null if there is none.</summary>
    public T? Find<T>(string key) where T : class =>
        Load(typeof(T)).TryGetValue(key, out var block) && !block.IsDeleted ? (T)Use(block, key) : null;

    /// <summary>Returns the record with this key, or a new one if there is none.</summary>
    public T Get<T>(string key) where T : class, new()
    {
        var records = Load(typeof(T));
        if (!records.TryGetValue(key, out var record))
            records[key] = record = new TrackedRecord(typeof(T), []);
        if (record.IsDeleted)
            (record.Record, record.IsDeleted) = (new T(), false);
        return (T)Use(record, key);
    }

    public void Delete<T>(string key) where T : class
    {
        if (!Load(typeof(T)).TryGetValue(key, out var block))
            return;
        Use(block, key);
        block.IsDeleted = true;
    }

    /// <summary>Returns all records of a type, for reading only. To change one, get it by its key.</summary>
    public IEnumerable<KeyValuePair<string, T>> All<T>() where T : class =>
        Load(typeof(T)).Where(static entry => !entry.Value.IsDeleted).Select(static entry => KeyValuePair.Create(entry.Key, (T)entry.Value.Record));

    object Use(TrackedRecord record, string key)
    {
        inUse.Add((record.Record.GetType(), key));
        return record.Record;
    }

    /// <summary>Returns all records of a type. At the first call in an operation, waits until no other operation uses shared records.</summary>
    Dictionary<string, TrackedRecord> Load(Type kind)
    {
        if (!operationLock.IsHeldByCurrentThread)
            operationLock.Enter();
        if (!kinds.TryGetValue(kind, out var all))
            try
            {
                kinds[kind] = all = database.ReadSharedRecords(RecordTypes.GetStoredName(kind)).GroupBy(static entry => entry.Key, static entry => entry.Row)
                    .ToDictionary(static rows => rows.Key, rows => new TrackedRecord(kind, [.. rows]));
            }
            catch (JsonException failure)
            {
                throw new StorageException(StorageError.Damaged, database.FilePath, failure);
            }
        return all;
    }

    internal List<(string Key, Row Row)> FindChanges() =>
        [.. inUse.SelectMany(used => kinds[used.Kind][used.Key].FindChanges().Select(row => (used.Key, row)))];

    /// <summary>Updates the last saved rows, after these changes were written to the database.</summary>
    internal void MarkSaved(List<(string Key, Row Row)> changes)
    {
        var byKey = changes.ToLookup(static change => (change.Row.Block, change.Key), static change => change.Row);
        foreach (var (kind, key) in inUse)
            if (kinds[kind][key].IsDeleted)
                kinds[kind].Remove(key);
            else
                kinds[kind][key].MarkSaved(byKey[(RecordTypes.GetStoredName(kind), key)]);
        inUse.Clear();
    }

    /// <summary>Ends the current operation's use of these records, and discards changes that weren't saved. The next operation can then use them.</summary>
    internal void Release()
    {
        if (!operationLock.IsHeldByCurrentThread)
            return;
        foreach (var (kind, _) in inUse)
            kinds.Remove(kind);
        inUse.Clear();
        operationLock.Exit();
    }
}
