using System.Reflection;

namespace Vantor;

/// <summary>Converts all records that are saved only on this device to one JSON text, and back.</summary>
public class LocalSaveContainer
{
    readonly SavedRecord[] savedRecords =
    [
        .. from recordType in ImplementationFinder.FindImplementations<IRecordContainer>()
           let saved = recordType.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false)
           where saved is not null
           select new SavedRecord(saved.Key, (IRecordContainer)ScriptableObjectsLocatorManager.Instance.GetScriptable(recordType)),
    ];

    public string WriteJson()
    {
        using var text = new MemoryStream();
        using (var writer = new Utf8JsonWriter(text))
        {
            writer.WriteStartObject();
            foreach (var part in savedRecords)
            {
                writer.WritePropertyName(part.Key);
                part.WriteJson(writer);
            }

            writer.WriteEndObject();
        }

        return System.Text.Encoding.UTF8.GetString(text.ToArray());
    }

    /// <summary>Restores all records. A record that can't be read is logged and created anew. Returns false if the text as a whole can't be read.</summary>
    public bool ReadJson(string json)
    {
        using var saved = Parse(json);
        foreach (var part in savedRecords)
        {
            JsonElement? record = saved is not null && saved.RootElement.TryGetProperty(part.Key, out var found) ? found : null;
            try
            {
                part.ReadJson(record);
            }
            catch (Exception failure) when (failure is JsonException or InvalidOperationException or NotSupportedException)
            {
                Log.Exception(new LocalSaveException(part.Key, record.ToString() ?? "", failure));
                part.ReadJson(null);
            }
        }

        return saved is not null || json.Length == 0;
    }

    static JsonDocument? Parse(string json)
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
            Log.Exception(new LocalSaveException("", "", failure));
        }

        return null;
    }

    sealed class SavedRecord(string key, IRecordContainer container)
    {
        public readonly string Key = key;

        public void WriteJson(Utf8JsonWriter writer) => JsonSerializer.Serialize(writer, container.Record, GameJson.Options);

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
