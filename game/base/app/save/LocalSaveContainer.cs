using System.Reflection;

namespace Vantor;

/// <summary>Converts all records that are saved only on this device to one JSON text, and back.</summary>
public class LocalSaveContainer
{
    readonly List<SavedRecord> savedRecords = FindSavedRecords();

    /// <summary>Finds the records of all data containers that are marked with <see cref="SavedOnDeviceAttribute"/>.</summary>
    static List<SavedRecord> FindSavedRecords()
    {
        var records = new List<SavedRecord>();
        foreach (var containerType in ImplementationFinder.FindImplementations<IRecordContainer>())
        {
            var savedOnDevice = containerType.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false);
            if (savedOnDevice is null)
                continue;

            var container = (IRecordContainer)ScriptableObjectsLocatorManager.Instance.GetScriptable(containerType);
            records.Add(new(savedOnDevice.Key, container));
        }

        return records;
    }

    /// <summary>Returns a JSON object with all records.</summary>
    public string WriteJson()
    {
        using var text = new MemoryStream();
        using (var writer = new Utf8JsonWriter(text))
            WriteRecords(writer);
        return Encoding.UTF8.GetString(text.ToArray());
    }

    void WriteRecords(Utf8JsonWriter writer)
    {
        writer.WriteStartObject();
        foreach (var savedRecord in savedRecords)
        {
            writer.WritePropertyName(savedRecord.Key);
            savedRecord.WriteJson(writer);
        }

        writer.WriteEndObject();
    }

    /// <summary>
    /// Restores all records. Creates a new record for each one that is missing or can't be read. Returns false if the text as a whole can't be read.
    /// </summary>
    public bool ReadJson(string json)
    {
        using var document = ParseObject(json);
        foreach (var savedRecord in savedRecords)
            Restore(savedRecord, FindProperty(document, savedRecord.Key));

        // an empty text isn't damaged, it only contains no records
        return document is not null || json.Length == 0;
    }

    static void Restore(SavedRecord savedRecord, JsonElement? recordJson)
    {
        try
        {
            savedRecord.ReadJson(recordJson);
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException or NotSupportedException)
        {
            Log.Exception(new LocalSaveException(savedRecord.Key, recordJson.ToString() ?? "", failure));
            savedRecord.ReplaceWithNewRecord();
        }
    }

    static JsonElement? FindProperty(JsonDocument? document, string key)
    {
        if (document is null)
            return null;

        return document.RootElement.TryGetProperty(key, out var property) ? property : null;
    }

    /// <summary>Parses a text that contains a JSON object. Returns null if it contains anything else.</summary>
    static JsonDocument? ParseObject(string json)
    {
        if (json.Length == 0)
            return null;

        try
        {
            var document = JsonDocument.Parse(json);
            if (document.RootElement.ValueKind == JsonValueKind.Object)
                return document;
            document.Dispose();
        }
        catch (JsonException failure)
        {
            Log.Exception(new LocalSaveException(key: "", json: "", failure));
        }

        return null;
    }

    sealed class SavedRecord(string key, IRecordContainer container)
    {
        public readonly string Key = key;

        /// <summary>Writes the current record.</summary>
        public void WriteJson(Utf8JsonWriter writer) => JsonSerializer.Serialize(writer, container.Record, GameJson.Options);

        /// <summary>Replaces the current record with a new one.</summary>
        public void ReplaceWithNewRecord() => ReadJson(saved: null);

        /// <summary>Replaces the current record with the saved one, or with a new record if the argument is null.</summary>
        public void ReadJson(JsonElement? saved)
        {
            var recordType = container.Record.GetType();
            container.Record = saved?.Deserialize(recordType, GameJson.Options) ?? Activator.CreateInstance(recordType)!;
        }
    }
}

/// <summary>Thrown when a part of the local save can't be read.</summary>
public class LocalSaveException : Exception
{
    public LocalSaveException(string key, string json, Exception inner) : base("A unexpected error occurred while saving local data", inner)
    {
        Data[nameof(key)] = key;
        Data[nameof(json)] = json;
    }
}
