using System.Buffers;

namespace Vantor.Server;

/// <summary>A record in memory, together with its last saved rows. Comparing both shows what an operation has changed.</summary>
sealed class TrackedRecord
{
    readonly string storedName;
    readonly SeparatelyStoredList? listField;
    readonly Dictionary<string, byte[]> savedJsonById = [];

    public TrackedRecord(Type type, IReadOnlyList<DatabaseRow> rows)
    {
        storedName = StoredRecordTypes.GetStoredName(type);
        listField = SeparatelyStoredList.FindInRecordType(type);
        Record = CreateRecordFromRows(type, rows);
        foreach (var row in rows)
            savedJsonById[row.Id] = row.Json!;
    }

    /// <summary>Creates a record from its database rows.</summary>
    /// <param name="options">The JSON options; null uses the standard ones.</param>
    public static object CreateRecordFromRows(Type type, IReadOnlyList<DatabaseRow> rows, JsonSerializerOptions? options = null)
    {
        var recordJson = rows.FirstOrDefault(static row => row.Id.Length == 0).Json;
        var record = recordJson is null
            ? Activator.CreateInstance(type)!
            : ReadRow(recordJson, type, options ?? SeparatelyStoredList.JsonOptionsSkippingSeparateLists);
        if (SeparatelyStoredList.FindInRecordType(type) is { } listField)
            foreach (var row in rows)
                if (row.Id.Length > 0)
                    listField.AddEntry(record, ReadRow(row.Json!, listField.EntryType, options ?? GameJson.Options));
        return record;
    }

    static object ReadRow(byte[] json, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize(json, type, options) ?? throw new JsonException("a record is null");

    public object Record { get; set; }

    /// <summary>True when the record will be deleted at the next save.</summary>
    public bool IsDeleted { get; set; }

    /// <summary>Returns the rows that differ from the last saved ones.</summary>
    public List<DatabaseRow> FindChangedRows()
    {
        if (IsDeleted)
            return [.. savedJsonById.Keys.Select(id => new DatabaseRow(storedName, id, null))];

        var changes = new List<DatabaseRow>();
        var buffer = new ArrayBufferWriter<byte>(4096);
        using var writer = new Utf8JsonWriter(buffer);
        Compare("", Record, Record.GetType(), SeparatelyStoredList.JsonOptionsSkippingSeparateLists);
        if (listField is null)
            return changes;

        var present = new HashSet<string>();
        foreach (var entry in listField.GetEntries(Record))
        {
            var id = listField.GetEntryId(entry);
            if (id.Length == 0 || !present.Add(id))
                throw new InvalidOperationException($"two entries of {storedName} have the id \"{id}\", or one has none");
            Compare(id, entry, listField.EntryType, GameJson.Options);
        }

        foreach (var id in savedJsonById.Keys)
            if (id.Length > 0 && !present.Contains(id))
                changes.Add(new DatabaseRow(storedName, id, null));
        return changes;

        void Compare(string id, object value, Type type, JsonSerializerOptions options)
        {
            buffer.ResetWrittenCount();
            writer.Reset();
            JsonSerializer.Serialize(writer, value, type, options);
            if (!savedJsonById.TryGetValue(id, out var before) || !buffer.WrittenSpan.SequenceEqual(before))
                changes.Add(new DatabaseRow(storedName, id, buffer.WrittenSpan.ToArray()));
        }
    }

    /// <summary>Stores that these changes were written to the database, so that <see cref="FindChangedRows"/> doesn't return them again.</summary>
    public void MarkSaved(IEnumerable<DatabaseRow> changes)
    {
        foreach (var row in changes)
            if (row.Json is null)
                savedJsonById.Remove(row.Id);
            else
                savedJsonById[row.Id] = row.Json;
    }
}
