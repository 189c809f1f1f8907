using System.Buffers;

namespace Vantor.Server;

/// <summary>A record in memory, together with its last saved rows. Comparing both shows what an operation has changed.</summary>
sealed class TrackedRecord
{
    readonly string name;
    readonly EntryRowList? list;
    readonly Dictionary<string, byte[]> saved = [];

    public TrackedRecord(Type type, IReadOnlyList<Row> rows)
    {
        name = RecordTypes.GetStoredName(type);
        list = EntryRowList.Find(type);
        Record = Read(type, rows);
        foreach (var row in rows)
            saved[row.Id] = row.Json!;
    }

    /// <summary>Creates a record from its database rows.</summary>
    /// <param name="options">The JSON options; null uses the standard ones.</param>
    public static object Read(Type type, IReadOnlyList<Row> rows, JsonSerializerOptions? options = null)
    {
        var recordJson = rows.FirstOrDefault(static row => row.Id.Length == 0).Json;
        var record = recordJson is null ? Activator.CreateInstance(type)! : ReadRow(recordJson, type, options ?? EntryRowList.OptionsWithoutLists);
        if (EntryRowList.Find(type) is { } listField)
            foreach (var row in rows)
                if (row.Id.Length > 0)
                    listField.Add(record, ReadRow(row.Json!, listField.EntryType, options ?? GameJson.Options));
        return record;
    }

    static object ReadRow(byte[] json, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize(json, type, options) ?? throw new JsonException("a record is null");

    public object Record { get; set; }

    /// <summary>True when the record will be deleted at the next save.</summary>
    public bool IsDeleted { get; set; }

    /// <summary>Returns the rows that differ from the last saved ones.</summary>
    public List<Row> FindChanges()
    {
        if (IsDeleted)
            return [.. saved.Keys.Select(id => new Row(name, id, null))];
        var changes = new List<Row>();
        var buffer = new ArrayBufferWriter<byte>(4096);
        using var writer = new Utf8JsonWriter(buffer);
        Compare("", Record, Record.GetType(), EntryRowList.OptionsWithoutLists);
        if (list is null)
            return changes;

        var present = new HashSet<string>();
        foreach (var entry in list.GetEntries(Record))
        {
            var id = list.GetId(entry);
            if (id.Length == 0 || !present.Add(id))
                throw new InvalidOperationException($"two entries of {name} have the id \"{id}\", or one has none");
            Compare(id, entry, list.EntryType, GameJson.Options);
        }
        foreach (var id in saved.Keys)
            if (id.Length > 0 && !present.Contains(id))
                changes.Add(new Row(name, id, null));
        return changes;

        void Compare(string id, object value, Type type, JsonSerializerOptions options)
        {
            buffer.ResetWrittenCount();
            writer.Reset();
            JsonSerializer.Serialize(writer, value, type, options);
            if (!saved.TryGetValue(id, out var before) || !buffer.WrittenSpan.SequenceEqual(before))
                changes.Add(new Row(name, id, buffer.WrittenSpan.ToArray()));
        }
    }

    /// <summary>Updates the last saved rows, after these changes were written to the database.</summary>
    public void MarkSaved(IEnumerable<Row> changes)
    {
        foreach (var row in changes)
            if (row.Json is null)
                saved.Remove(row.Id);
            else
                saved[row.Id] = row.Json;
    }
}
