using System.Reflection;

namespace Vantor;

/// <summary>The records that live on this device alone, as one text.</summary>
public class LocalSaveContainer
{
    sealed class Part(string key, IRecordContainer container)
    {
        public readonly string Key = key;

        public void Write(Utf8JsonWriter writer) => JsonSerializer.Serialize(writer, container.Record, GameJson.Options);

        /// <summary>Takes what was saved; without it the record begins fresh.</summary>
        public void Read(JsonElement? saved)
        {
            var kind = container.Record.GetType();
            container.Record = saved?.Deserialize(kind, GameJson.Options) ?? Activator.CreateInstance(kind)!;
        }
    }

    readonly Part[] parts =
    [
        .. from kind in Kinds.Of<IRecordContainer>()
           let saved = kind.GetCustomAttribute<SavedOnDeviceAttribute>(inherit: false)
           where saved is not null
           select new Part(saved.Key, (IRecordContainer)ScriptableObjectsLocatorManager.Instance.GetScriptable(kind)),
    ];

    public string Write()
    {
        using var text = new MemoryStream();
        using (var writer = new Utf8JsonWriter(text))
        {
            writer.WriteStartObject();
            foreach (var part in parts)
            {
                writer.WritePropertyName(part.Key);
                part.Write(writer);
            }
            writer.WriteEndObject();
        }
        return System.Text.Encoding.UTF8.GetString(text.ToArray());
    }

    /// <summary>Fills every part; one that doesn't read is reported and begins fresh, the others keep what they had.
    /// False when the text as a whole is no save.</summary>
    public bool Read(string json)
    {
        using var saved = Parse(json);
        foreach (var part in parts)
        {
            JsonElement? record = saved is not null && saved.RootElement.TryGetProperty(part.Key, out var found) ? found : null;
            try
            {
                part.Read(record);
            }
            catch (Exception failure) when (failure is JsonException or InvalidOperationException or NotSupportedException)
            {
                Log.Exception(new LocalSaveException(part.Key, record.ToString() ?? "", failure));
                part.Read(null);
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
}

/// <summary>A part of the save that can't be read.</summary>
public class LocalSaveException : Exception
{
    public LocalSaveException(string key, string json, Exception inner) : base("A unexpected error occurred while saving local data", inner)
    {
        Data[nameof(key)] = key;
        Data[nameof(json)] = json;
    }
}
