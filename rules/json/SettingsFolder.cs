using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>The settings stored with the game, which client and server share. Each section is a JSON file named after it,
/// a folder of files that are joined in the order of their names, or both: what all share, and beside it a file for each feature.</summary>
/// <param name="report">Told of a section that can't be read, which then counts as missing; without it reading fails.</param>
public sealed class SettingsFolder(string path, Action<string, Exception?>? report = null)
{
    /// <summary>Every section that is there, in the order of the alphabet.</summary>
    public IEnumerable<string> Sections => Directory.EnumerateFileSystemEntries(path)
        .Select(static entry => Path.GetFileNameWithoutExtension(entry)).Distinct()
        .Order(StringComparer.Ordinal);

    /// <summary>A section as its record; a fresh record where there is no such section.</summary>
    public T Read<T>(string section) where T : new() =>
        Read(section, GameJson.ReadWhole<T>) ?? new T();

    /// <summary>What <paramref name="read"/> makes of a section; none where there is no such section.</summary>
    public T? Read<T>(string section, Func<JsonElement, T?> read)
    {
        try
        {
            using var json = JsonDocument.Parse(ReadJson(section));
            return json.RootElement.ValueKind == JsonValueKind.Null ? default : read(json.RootElement);
        }
        catch (Exception failure) when (report is not null)
        {
            report($"stored settings \"{section}\"", failure);
            return default;
        }
    }

    /// <summary>A section as JSON without blanks; "null" where there is no such section.</summary>
    public byte[] ReadJson(string section)
    {
        using var result = new MemoryStream();
        using (var writer = new Utf8JsonWriter(result))
            Write(writer, Path.Combine(path, section));
        return result.ToArray();
    }

    static void Write(Utf8JsonWriter writer, string place)
    {
        string[] parts = Directory.Exists(place) ? [.. Directory.EnumerateFiles(place, "*.json").Order(StringComparer.Ordinal)] : [];
        if (File.Exists(place + ".json"))
        {
            using var file = Parse(place + ".json");
            if (parts.Length == 0)
                file.RootElement.WriteTo(writer);
            else
                Join(file, parts).WriteTo(writer);
        }
        else if (parts.Length > 0)
        {
            writer.WriteStartArray();
            foreach (var name in parts)
            {
                using var file = Parse(name);
                foreach (var entry in file.RootElement.EnumerateArray())
                    entry.WriteTo(writer);
            }
            writer.WriteEndArray();
        }
        else
            writer.WriteNullValue();
    }

    static JsonObject Join(JsonDocument common, string[] parts)
    {
        var whole = JsonObject.Create(common.RootElement)!;
        foreach (var name in parts)
        {
            using var file = Parse(name);
            try
            {
                Join(whole, JsonObject.Create(file.RootElement)!);
            }
            catch (ArgumentException failure)
            {
                throw new StorageFault(StorageTrouble.Damaged, name, failure);
            }
        }
        return whole;
    }

    /// <summary>Lists grow, and what bears the same id becomes one. Nothing else may be said twice.</summary>
    static void Join(JsonObject whole, JsonObject part)
    {
        foreach (var (name, value) in part)
            if (whole[name] is JsonObject there && value is JsonObject more)
                Join(there, more);
            else if (whole[name] is JsonArray list && value is JsonArray entries)
                foreach (var entry in entries)
                    if (entry is JsonObject one && list.FirstOrDefault(other => IdOf(other) is { } id && id == IdOf(one)) is JsonObject same)
                        Join(same, one);
                    else
                        list.Add(entry?.DeepClone());
            else if (name != "id" || !whole.ContainsKey(name))
                whole.Add(name, value?.DeepClone());
    }

    static string? IdOf(JsonNode? entry) => (entry as JsonObject)?["id"]?.ToString();

    static JsonDocument Parse(string file)
    {
        try
        {
            return JsonDocument.Parse(File.ReadAllBytes(file));
        }
        catch (JsonException failure)
        {
            throw new StorageFault(StorageTrouble.Damaged, file, failure);
        }
    }
}
