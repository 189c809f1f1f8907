using System.Buffers;

namespace Vantor.Server;

/// <summary>A record in memory, together with its last saved rows. Comparing both shows what an operation has changed.</summary>
sealed class TrackedRecord
{
    readonly string storedName;

    /// <summary>The record's list whose entries are saved as rows of their own; null if it has none.</summary>
    readonly SeparatelyStoredList? separateList;

    /// <summary>The JSON of the last saved rows, by the ids of the list entries. The id of the record itself is empty.</summary>
    readonly Dictionary<string, byte[]> savedJsonById = [];

    public TrackedRecord(Type type, IReadOnlyList<DatabaseRow> rows)
    {
        storedName = StoredRecordTypes.GetStoredName(type);
        separateList = SeparatelyStoredList.FindListOfRecord(type);
        Record = CreateRecordFromRows(type, rows);
        foreach (var row in rows)
            savedJsonById[row.Id] = row.Json!;
    }

    /// <summary>Creates a record from its database rows.</summary>
    public static object CreateRecordFromRows(Type type, IReadOnlyList<DatabaseRow> rows) =>
        CreateRecordFromRows(type, rows, recordOptions: SeparatelyStoredList.JsonOptionsSkippingSeparateLists, entryOptions: GameJson.Options);

    /// <summary>Creates a record from its database rows.</summary>
    /// <param name="recordOptions">The JSON options for the row of the record itself.</param>
    /// <param name="entryOptions">The JSON options for the rows of its list entries.</param>
    public static object CreateRecordFromRows(
        Type type, IReadOnlyList<DatabaseRow> rows, JsonSerializerOptions recordOptions, JsonSerializerOptions entryOptions)
    {
        // the row of the record itself has an empty id, and is missing if only list entries were saved
        var recordJson = rows.FirstOrDefault(static row => row.Id.Length == 0).Json;
        var record = recordJson is null ? Activator.CreateInstance(type)! : DeserializeRow(recordJson, type, recordOptions);

        var separateList = SeparatelyStoredList.FindListOfRecord(type);
        if (separateList is not null)
            foreach (var entryRow in rows.Where(static row => row.Id.Length > 0))
                separateList.AddEntry(record, DeserializeRow(entryRow.Json!, separateList.EntryType, entryOptions));

        return record;
    }

    static object DeserializeRow(byte[] json, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize(json, type, options) ?? throw new JsonException("a record is null");

    public object Record { get; set; }

    /// <summary>True when the record will be deleted at the next save.</summary>
    public bool IsDeleted { get; set; }

    /// <summary>Returns the rows that differ from the last saved ones.</summary>
    public List<DatabaseRow> FindChangedRows()
    {
        // deletes the rows of the record and of all its list entries
        if (IsDeleted)
            return [.. savedJsonById.Keys.Select(id => new DatabaseRow(storedName, id, Json: null))];

        var changes = new List<DatabaseRow>();
        var jsonBuffer = new ArrayBufferWriter<byte>(initialCapacity: 4096);
        using var jsonWriter = new Utf8JsonWriter(jsonBuffer);
        AddRowIfChanged(id: "", Record, Record.GetType(), SeparatelyStoredList.JsonOptionsSkippingSeparateLists);
        if (separateList is null)
            return changes;

        var currentIds = new HashSet<string>();
        foreach (var entry in separateList.GetEntries(Record))
        {
            var id = separateList.GetEntryId(entry);
            var isUnique = id.Length > 0 && currentIds.Add(id);
            if (!isUnique)
                throw new InvalidOperationException($"two entries of {storedName} have the id \"{id}\", or one has none");

            AddRowIfChanged(id, entry, separateList.EntryType, GameJson.Options);
        }

        // deletes the rows of entries that are no longer in the list
        var removedIds = savedJsonById.Keys.Where(id => id.Length > 0 && !currentIds.Contains(id));
        changes.AddRange(removedIds.Select(id => new DatabaseRow(storedName, id, Json: null)));
        return changes;

        // converts the record or list entry to JSON, and compares it with the saved row
        void AddRowIfChanged(string id, object value, Type type, JsonSerializerOptions options)
        {
            jsonBuffer.ResetWrittenCount();
            jsonWriter.Reset();
            JsonSerializer.Serialize(jsonWriter, value, type, options);

            var json = jsonBuffer.WrittenSpan;
            var isUnchanged = savedJsonById.TryGetValue(id, out var savedJson) && json.SequenceEqual(savedJson);
            if (!isUnchanged)
                changes.Add(new DatabaseRow(storedName, id, json.ToArray()));
        }
    }

    /// <summary>Stores that these changes were written to the database, so that <see cref="FindChangedRows"/> doesn't return them again.</summary>
    public void MarkAsSaved(IEnumerable<DatabaseRow> changes)
    {
        foreach (var row in changes)
            if (row.Json is null)
                savedJsonById.Remove(row.Id);
            else
                savedJsonById[row.Id] = row.Json;
    }
}
