namespace Vantor;

/// <summary>The settings stored with the game, which client and server share. Each section is a JSON file named after it,
/// or a folder of files whose lists are joined in the order of their names.</summary>
/// <param name="report">Told of a section that can't be read, which then counts as missing; without it reading fails.</param>
public sealed class SettingsFolder(string path, Action<string, Exception?>? report = null)
{
    /// <summary>Every section that is there, in the order of the alphabet.</summary>
    public IEnumerable<string> Sections => Directory.EnumerateFileSystemEntries(path)
        .Select(static entry => Path.GetFileNameWithoutExtension(entry))
        .Order(StringComparer.Ordinal);

    /// <summary>A section as its record; a fresh record where there is no such section.</summary>
    public T Read<T>(string section) where T : new() =>
        Read(section, GameJson.ReadSettings<T>) ?? new T();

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
        if (File.Exists(place + ".json"))
        {
            using var file = Parse(place + ".json");
            file.RootElement.WriteTo(writer);
        }
        else if (Directory.Exists(place))
        {
            writer.WriteStartArray();
            foreach (var name in Directory.EnumerateFiles(place, "*.json").Order(StringComparer.Ordinal))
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
