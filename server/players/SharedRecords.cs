namespace Vantor.Server;

/// <summary>Gives access to the records that all players share, by type and key. Changes to them are saved together with the records of the player who has sent
/// the request. Only one operation at a time can use these records.</summary>
public sealed class SharedRecords(GameDatabase database)
{
    readonly Lock operationLock = new();

    /// <summary>All records of each type that has been used so far, by their keys.</summary>
    readonly Dictionary<Type, Dictionary<string, TrackedRecord>> recordsByType = [];

    readonly HashSet<(Type Kind, string Key)> usedRecords = [];

    /// <summary>Returns the record with this key; null if there is none.</summary>
    public T? Find<T>(string key) where T : class =>
        LockAndLoad(typeof(T)).TryGetValue(key, out var block) && !block.IsDeleted ? (T)MarkAsUsed(block, key) : null;

    /// <summary>Returns the record with this key, or a new one if there is none.</summary>
    public T GetOrCreate<T>(string key) where T : class, new()
    {
        var records = LockAndLoad(typeof(T));
        if (!records.TryGetValue(key, out var record))
            records[key] = record = new TrackedRecord(typeof(T), []);
        if (record.IsDeleted)
        {
            record.Record = new T();
            record.IsDeleted = false;
        }

        return (T)MarkAsUsed(record, key);
    }

    public void Delete<T>(string key) where T : class
    {
        if (!LockAndLoad(typeof(T)).TryGetValue(key, out var block))
            return;
        MarkAsUsed(block, key);
        block.IsDeleted = true;
    }

    /// <summary>Returns all records of a type, for reading only. To change one, get it by its key.</summary>
    public IEnumerable<KeyValuePair<string, T>> GetAll<T>() where T : class =>
        LockAndLoad(typeof(T)).Where(static entry => !entry.Value.IsDeleted).Select(static entry => KeyValuePair.Create(entry.Key, (T)entry.Value.Record));

    object MarkAsUsed(TrackedRecord record, string key)
    {
        usedRecords.Add((record.Record.GetType(), key));
        return record.Record;
    }

    /// <summary>Returns all records of a type. At the first call in an operation, waits until no other operation uses shared records.</summary>
    Dictionary<string, TrackedRecord> LockAndLoad(Type kind)
    {
        if (!operationLock.IsHeldByCurrentThread)
            operationLock.Enter();
        if (!recordsByType.TryGetValue(kind, out var all))
            try
            {
                recordsByType[kind] = all = database.ReadSharedRecords(StoredRecordTypes.GetStoredName(kind))
                    .GroupBy(static entry => entry.Key, static entry => entry.Row)
                    .ToDictionary(static rows => rows.Key, rows => new TrackedRecord(kind, [.. rows]));
            }
            catch (JsonException failure)
            {
                throw new StorageException(StorageError.Damaged, database.FilePath, failure);
            }

        return all;
    }

    internal List<(string Key, DatabaseRow Row)> FindChangedRows() =>
        [.. usedRecords.SelectMany(used => recordsByType[used.Kind][used.Key].FindChangedRows().Select(row => (used.Key, row)))];

    /// <summary>Stores that these changes were written to the database, so that <see cref="FindChangedRows"/> doesn't return them again.</summary>
    internal void MarkSaved(List<(string Key, DatabaseRow Row)> changes)
    {
        var byKey = changes.ToLookup(static change => (change.Row.Block, change.Key), static change => change.Row);
        foreach (var (kind, key) in usedRecords)
            if (recordsByType[kind][key].IsDeleted)
                recordsByType[kind].Remove(key);
            else
                recordsByType[kind][key].MarkSaved(byKey[(StoredRecordTypes.GetStoredName(kind), key)]);
        usedRecords.Clear();
    }

    /// <summary>Ends the current operation's use of these records, and discards changes that weren't saved. The next operation can then use them.</summary>
    internal void ReleaseLock()
    {
        if (!operationLock.IsHeldByCurrentThread)
            return;

        foreach (var (kind, _) in usedRecords)
            recordsByType.Remove(kind);
        usedRecords.Clear();
        operationLock.Exit();
    }
}
