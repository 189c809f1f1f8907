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
            WriteSection(writer, mainFile: Path.Combine(path, section + ".json"), FindPartFiles(Path.Combine(path, section)));
        return result.ToArray();
    }

    /// <summary>Returns the files in the folder of a section, or none if the section has no folder.</summary>
    static string[] FindPartFiles(string sectionFolder) =>
        Directory.Exists(sectionFolder) ? [.. Directory.EnumerateFiles(sectionFolder, "*.json").Order(StringComparer.Ordinal)] : [];

    /// <summary>Writes the content of all files of a section. The other files extend the main one, if there is one.</summary>
    static void WriteSection(Utf8JsonWriter writer, string mainFile, string[] partFiles)
    {
        if (File.Exists(mainFile))
        {
            using var main = ParseFile(mainFile);
            if (partFiles.Length == 0)
                main.RootElement.WriteTo(writer);
            else
                MergeFiles(main, partFiles).WriteTo(writer);
        }
        else if (partFiles.Length > 0)
            WriteJoinedLists(writer, partFiles);
        else
            writer.WriteNullValue();
    }

    /// <summary>Writes the entries of several files, which each contain a list, as a single list.</summary>
    static void WriteJoinedLists(Utf8JsonWriter writer, string[] files)
    {
        writer.WriteStartArray();
        foreach (var file in files)
        {
            using var list = ParseFile(file);
            foreach (var entry in list.RootElement.EnumerateArray())
                entry.WriteTo(writer);
        }

        writer.WriteEndArray();
    }

    /// <summary>Returns the content of a section's main file together with that of its other files.</summary>
    static JsonObject MergeFiles(JsonDocument main, string[] partFiles)
    {
        var section = JsonObject.Create(main.RootElement)!;
        foreach (var partFile in partFiles)
        {
            using var part = ParseFile(partFile);
            try
            {
                AddMembers(section, JsonObject.Create(part.RootElement)!);
            }
            catch (ArgumentException failure)
            {
                // another file already contains one of the values
                throw new StorageException(StorageError.Damaged, partFile, failure);
            }
        }

        return section;
    }

    /// <summary>Adds the members of one JSON object to another. Objects and lists that both contain are merged.
    /// Any other member except "id" may exist only once; otherwise, an ArgumentException is thrown.</summary>
    static void AddMembers(JsonObject target, JsonObject source)
    {
        foreach (var (name, value) in source)
        {
            var isRepeatedId = name == "id" && target.ContainsKey(name);
            if (isRepeatedId)
                continue;

            if (target[name] is JsonObject targetObject && value is JsonObject sourceObject)
                AddMembers(targetObject, sourceObject);
            else if (target[name] is JsonArray targetList && value is JsonArray sourceList)
                AddEntries(targetList, sourceList);
            else
                target.Add(name, value?.DeepClone());
        }
    }

    /// <summary>Adds the entries of one list to another. Entries with the same id are merged.</summary>
    static void AddEntries(JsonArray target, JsonArray source)
    {
        foreach (var entry in source)
        {
            var id = GetEntryId(entry);
            var sameEntry = id is null ? null : target.FirstOrDefault(other => GetEntryId(other) == id);
            if (sameEntry is JsonObject targetObject && entry is JsonObject sourceObject)
                AddMembers(targetObject, sourceObject);
            else
                target.Add(entry?.DeepClone());
        }
    }

    /// <summary>Returns the id of an entry in a list, or null if the entry is no object or has no id.</summary>
    static string? GetEntryId(JsonNode? entry) => (entry as JsonObject)?["id"]?.ToString();

    /// <summary>Reads a JSON file. If its content is invalid, throws an exception that names the file.</summary>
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
