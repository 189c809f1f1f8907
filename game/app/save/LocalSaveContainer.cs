namespace Vantor;

/// <summary>The parts of the player's record that live on this device alone, as one text.</summary>
public class LocalSaveContainer
{
    abstract class Part(string key)
    {
        public readonly string Key = key;

        public abstract void Write(Utf8JsonWriter writer);

        /// <summary>Takes what was saved; without it the part begins fresh.</summary>
        public abstract void Read(JsonElement? saved);
    }

    sealed class Part<T>(string key, Func<T> get, Action<T> set) : Part(key) where T : new()
    {
        public override void Write(Utf8JsonWriter writer) => JsonSerializer.Serialize(writer, get(), GameJson.Options);

        public override void Read(JsonElement? saved) => set(saved is { } json && json.Deserialize<T>(GameJson.Options) is { } record ? record : new T());
    }

    readonly Part[] parts =
    [
        OfPlayer<PlayerConfigs, RuntimePlayerConfigsScriptable>("playerConfigs"),
        OfPlayer<PlayerAnalyticsData, RuntimePlayerAnalyticsScriptable>("playerAnalyticsData"),
        OfPlayer<PlayerStoreData, RuntimePlayerStoreScriptable>("playerStoreData"),
        OfDevice<GameReviewData, RuntimeGameReviewScriptable>("gameReviewData"),
        OfDevice<AskTurnOnNotificationsData, RuntimeAskTurnOnNotificationsScriptable>("askTurnOnNotificationsData"),
        OfPlayer<PlayerLocalGameplayData, RuntimePlayerLocalGameplayScriptable>("playerLocalGameplayData"),
        OfDevice<PlayerMapLocalGameplayPinsData, RuntimePlayerMapGameplaysPinsScriptable>("mapGameplayPinsData"),
        OfDevice<RuntimeLocalNotificationData, RuntimeLocalNotificationScriptable>("localNotificationsData"),
        OfDevice<RuntimeLeagueLocalData, RuntimeLeagueLocalScriptable>("leagueLocalData"),
        OfDevice<SlotsMetadata, RuntimeSlotsMetadata>("slotsMetadata"),
    ];

    static Part OfPlayer<T, TContainer>(string key) where T : new() where TContainer : PlayerPartScriptable<T>
    {
        var container = Containers.Get<TContainer>();
        return new Part<T>(key, () => container.Data, record => container.Data = record);
    }

    static Part OfDevice<T, TContainer>(string key) where T : new() where TContainer : RuntimeScriptable<T>
    {
        var container = Containers.Get<TContainer>();
        return new Part<T>(key, () => container.Data, record => container.Data = record);
    }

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
