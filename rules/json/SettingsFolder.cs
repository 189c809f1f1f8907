using System.Text.Json.Nodes;

namespace Vantor;

/// <summary>Reads the settings that are stored with the game, for client and server.
/// A section of the settings is a JSON file, a folder with several files that are joined, or both.</summary>
/// <param name="report">Is called if a section can't be read, which then counts as missing. Without this function, an exception is thrown instead.</param>
public sealed class SettingsFolder(string path, Action<string, Exception?>? report = null)
{
    /// <summary>The names of all sections of the settings, in alphabetical order.</summary>
    public IEnumerable<string> SectionNames => Directory.EnumerateFileSystemEntries(path)
        .Select(static entry => Path.GetFileNameWithoutExtension(entry)).Distinct()
        .Order(StringComparer.Ordinal);

    /// <summary>Converts a section of the settings to a record. If the section doesn't exist, returns a new record.</summary>
    public T ReadSection<T>(string section) where T : new() =>
        ReadSection(section, GameJson.DeserializeRejectingInvalidNulls<T>) ?? new T();

    /// <summary>Converts a section of the settings with the function <paramref name="read" />. If the section doesn't exist, returns null.</summary>
    public T? ReadSection<T>(string section, Func<JsonElement, T?> read)
    {
        try
        {
            using var json = JsonDocument.Parse(ReadSectionJson(section));
            return json.RootElement.ValueKind == JsonValueKind.Null ? default : read(json.RootElement);
        }
        catch (Exception failure) when (report is not null)
        {
            report($"stored settings \"{section}\"", failure);
            return default;
        }
    }

    /// <summary>Returns a section of the settings as JSON without spaces, or the text "null" if it doesn't exist.</summary>
    public byte[] ReadSectionJson(string section)
    {
        using var result = new MemoryStream();
        using (var writer = new Utf8JsonWriter(result))
            WriteSection(writer, Path.Combine(path, section));
        return result.ToArray();
    }

    static void WriteSection(Utf8JsonWriter writer, string sectionPath)
    {
        string[] parts = Directory.Exists(sectionPath) ? [.. Directory.EnumerateFiles(sectionPath, "*.json").Order(StringComparer.Ordinal)] : [];
        if (File.Exists(sectionPath + ".json"))
        {
            using var file = ParseFile(sectionPath + ".json");
            if (parts.Length == 0)
                file.RootElement.WriteTo(writer);
            else
                MergeFiles(file, parts).WriteTo(writer);
        }
        else if (parts.Length > 0)
        {
            writer.WriteStartArray();
            foreach (var name in parts)
            {
                using var file = ParseFile(name);
                foreach (var entry in file.RootElement.EnumerateArray())
                    entry.WriteTo(writer);
            }

            writer.WriteEndArray();
        }
        else
            writer.WriteNullValue();
    }

    static JsonObject MergeFiles(JsonDocument common, string[] parts)
    {
        var whole = JsonObject.Create(common.RootElement)!;
        foreach (var name in parts)
        {
            using var file = ParseFile(name);
            try
            {
                MergeFiles(whole, JsonObject.Create(file.RootElement)!);
            }
            catch (ArgumentException failure)
            {
                throw new StorageException(StorageError.Damaged, name, failure);
            }
        }

        return whole;
    }

    /// <summary>Adds the content of one file to a section of the settings that consists of several files.
    /// Lists are appended, and entries with the same id are merged. Any other value may occur in only one file.</summary>
    static void MergeFiles(JsonObject whole, JsonObject part)
    {
        foreach (var (name, value) in part)
            if (whole[name] is JsonObject there && value is JsonObject more)
                MergeFiles(there, more);
            else if (whole[name] is JsonArray list && value is JsonArray entries)
                foreach (var entry in entries)
                    if (entry is JsonObject one && list.FirstOrDefault(other => GetEntryId(other) is { } id && id == GetEntryId(one)) is JsonObject same)
                        MergeFiles(same, one);
                    else
                        list.Add(entry?.DeepClone());
            else if (name != "id" || !whole.ContainsKey(name))
                whole.Add(name, value?.DeepClone());
    }

    static string? GetEntryId(JsonNode? entry) => (entry as JsonObject)?["id"]?.ToString();

    static JsonDocument ParseFile(string file)
    {
        try
        {
            return JsonDocument.Parse(File.ReadAllBytes(file));
        }
        catch (JsonException failure)
        {
            throw new StorageException(StorageError.Damaged, file, failure);
        }
    }
}
