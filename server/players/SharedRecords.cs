namespace Vantor.Server;

/// <summary>Gives access to the records that all players share, by type and key. Changes to them are saved together with the records of the player who has sent
/// the request. Only one operation at a time can use these records.</summary>
public sealed class SharedRecords(GameDatabase database)
{
    readonly Lock operationLock = new();

    /// <summary>All records of each type that has been used so far, by their keys.</summary>
    readonly Dictionary<Type, Dictionary<string, TrackedRecord>> recordsByType = [];

    /// <summary>The records that the current operation may have changed.</summary>
    readonly HashSet<(Type Type, string Key)> usedRecords = [];

    /// <summary>Returns the record with this key; null if there is none.</summary>
    public T? Find<T>(string key) where T : class
    {
        var records = LockAndLoad(typeof(T));
        if (!records.TryGetValue(key, out var record) || record.IsDeleted)
            return null;

        return (T)MarkAsUsed(record, key);
    }

    /// <summary>Returns the record with this key, or a new one if there is none.</summary>
    public T GetOrCreate<T>(string key) where T : class, new()
    {
        var records = LockAndLoad(typeof(T));
        if (!records.TryGetValue(key, out var record))
        {
            record = new TrackedRecord(typeof(T), rows: []);
            records.Add(key, record);
        }
        else if (record.IsDeleted)
        {
            // the record was deleted earlier in the same operation
            record.Record = new T();
            record.IsDeleted = false;
        }

        return (T)MarkAsUsed(record, key);
    }

    public void Delete<T>(string key) where T : class
    {
        if (!LockAndLoad(typeof(T)).TryGetValue(key, out var record))
            return;

        MarkAsUsed(record, key);
        record.IsDeleted = true;
    }

    /// <summary>Returns all records of a type, for reading only. To change one, get it by its key.</summary>
    public IEnumerable<KeyValuePair<string, T>> GetAll<T>() where T : class =>
        LockAndLoad(typeof(T)).Where(static entry => !entry.Value.IsDeleted).Select(static entry => KeyValuePair.Create(entry.Key, (T)entry.Value.Record));

    /// <summary>Notes that the operation may change a record, and returns the record.</summary>
    object MarkAsUsed(TrackedRecord record, string key)
    {
        usedRecords.Add((record.Record.GetType(), key));
        return record.Record;
    }

    /// <summary>Returns all records of a type. At the first call in an operation, waits until no other operation uses shared records.</summary>
    Dictionary<string, TrackedRecord> LockAndLoad(Type type)
    {
        // the lock is released in ReleaseLock, after the operation was saved
        if (!operationLock.IsHeldByCurrentThread)
            operationLock.Enter();

        if (!recordsByType.TryGetValue(type, out var records))
        {
            records = ReadRecords(type);
            recordsByType.Add(type, records);
        }

        return records;
    }

    /// <summary>Reads all records of a type from the database. The result contains them by their keys.</summary>
    Dictionary<string, TrackedRecord> ReadRecords(Type type)
    {
        try
        {
            // a record has several rows if the entries of its list are stored separately
            var rowsByKey = database.ReadSharedRecords(StoredRecordTypes.GetStoredName(type)).ToLookup(static entry => entry.Key, static entry => entry.Row);
            return rowsByKey.ToDictionary(static rows => rows.Key, rows => new TrackedRecord(type, [.. rows]));
        }
        catch (JsonException failure)
        {
            throw new StorageException(StorageError.Damaged, database.FilePath, failure);
        }
    }

    /// <summary>Returns the rows that the current operation has changed, with the keys of their records.</summary>
    internal List<(string Key, DatabaseRow Row)> FindChangedRows()
    {
        // an operation that needs no shared records doesn't have the lock, and the used records then belong to another operation
        if (!operationLock.IsHeldByCurrentThread)
            return [];

        var changes = new List<(string, DatabaseRow)>();
        foreach (var (type, key) in usedRecords)
            foreach (var row in recordsByType[type][key].FindChangedRows())
                changes.Add((key, row));
        return changes;
    }

    /// <summary>Stores that these changes were written to the database, so that <see cref="FindChangedRows"/> doesn't return them again.</summary>
    internal void MarkAsSaved(List<(string Key, DatabaseRow Row)> changes)
    {
        if (!operationLock.IsHeldByCurrentThread)
            return;

        var rowsByRecord = changes.ToLookup(static change => (StoredName: change.Row.Block, change.Key), static change => change.Row);
        foreach (var (type, key) in usedRecords)
        {
            var records = recordsByType[type];
            var record = records[key];
            if (record.IsDeleted)
            {
                records.Remove(key);
                continue;
            }

            var savedRows = rowsByRecord[(StoredRecordTypes.GetStoredName(type), key)];
            record.MarkAsSaved(savedRows);
        }

        usedRecords.Clear();
    }

    /// <summary>Ends the current operation's use of these records, and discards changes that weren't saved. The next operation can then use them.</summary>
    internal void ReleaseLock()
    {
        if (!operationLock.IsHeldByCurrentThread)
            return;

        // after a successful operation, no records are left here; those of a failed one are read from the database again
        foreach (var (type, _) in usedRecords)
            recordsByType.Remove(type);
        usedRecords.Clear();
        operationLock.Exit();
    }
}
