using System.Globalization;
using System.Text.Json;
using Engine;

namespace Vantor;

/// <summary>All texts of the game in the language that the player chose, by table and key.</summary>
public static class StringTables
{
    /// <summary>Languages that the game speaks, the first one for texts that another lacks.</summary>
    public static readonly IReadOnlyList<string> Languages = ["en", "de"];

    static readonly Dictionary<string, Dictionary<string, string>> tables = [];
    static string language = Languages[0];

    /// <summary>Told after a change of language; texts on screen listen.</summary>
    public static event Action? Changed;

    /// <summary>Called with each table when it is loaded: name, language, entries.</summary>
    public static Action<string, string, Dictionary<string, string>>? Patch { get; set; }

    /// <summary>A locale code of <see cref="Languages"/>; another one leaves it as it is.</summary>
    public static string Language
    {
        get => language;
        set
        {
            if (value == language || !Languages.Contains(value))
                return;
            language = value;
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(value);
            Reload();
        }
    }

    /// <summary>Forgets the loaded tables, so that patches that arrived since are applied.</summary>
    public static void Reload()
    {
        tables.Clear();
        Changed?.Invoke();
    }

    public static bool Has(string table, string key) => Load(table).ContainsKey(key);

    /// <summary>The text; the key itself where no language has one.</summary>
    public static string Get(string table, string key) => Load(table).TryGetValue(key, out var text) ? text : key;

    static Dictionary<string, string> Load(string table)
    {
        if (tables.TryGetValue(table, out var loaded))
            return loaded;
        var entries = new Dictionary<string, string>();
        foreach (var source in language == Languages[0] ? [language] : new[] { Languages[0], language })
            Read(table, source, entries);
        Patch?.Invoke(table, language, entries);
        return tables[table] = entries;
    }

    static void Read(string table, string source, Dictionary<string, string> entries)
    {
        // the name comes from code, and is a file only if it is one of ours
        var path = Path.Combine(ContentFolder.Find("texts"), source, Path.GetFileName(table) + ".json");
        if (!File.Exists(path))
            return;
        try
        {
            foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path))!)
                entries[key] = text;
        }
        catch (JsonException failure)
        {
            Log.Error($"The texts {source}/{table} are damaged: {failure.Message}");
        }
    }
}
