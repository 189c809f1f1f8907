namespace Vantor;

/// <summary>Provides the game's texts in the player's language, by table and key.</summary>
public static class StringTables
{
    const string LANGUAGE = "language";

    /// <summary>The available languages. Texts that another language lacks are taken from the first one.</summary>
    public static readonly IReadOnlyList<string> Languages = ["en", "de"];

    sealed class State
    {
        public readonly Dictionary<string, Dictionary<string, string>> Tables = [];
        public string Language = Languages[0];
        public Action? Changed;

        public State() => SetNumberFormat(Language);
    }

    static State Current => World.Current.GetSingleton<State>();

    /// <summary>Raised when texts must be read again, for example after a change of language.</summary>
    public static event Action? Changed
    {
        add => Current.Changed += value;
        remove => Current.Changed -= value;
    }

    /// <summary>The current language, one of <see cref="Languages"/>. Other values are ignored.</summary>
    public static string Language
    {
        get => Current.Language;
        set
        {
            if (value == Current.Language || !Languages.Contains(value))
                return;
            Current.Language = value;
            SetNumberFormat(value);
            Reload();
        }
    }

    /// <summary>Selects the language that was last used on this device, or else the device's own. The first texts are shown long before the player's settings
    /// are loaded.</summary>
    public static void RestoreLanguage()
    {
        Language = PlayerPrefs.GetString(LANGUAGE, CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);
        Changed += static () => PlayerPrefs.SetString(LANGUAGE, Language);
    }

    // CurrentCulture would only apply to the task that changes the language
    static void SetNumberFormat(string language) => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo(language);

    /// <summary>Drops the loaded tables, so that new texts from the server are applied.</summary>
    public static void Reload()
    {
        Current.Tables.Clear();
        Current.Changed?.Invoke();
    }

    public static bool Has(string table, string key) => Load(table).ContainsKey(key);

    /// <summary>Returns the text, or its key if no language has it.</summary>
    public static string Get(string table, string key) => Load(table).TryGetValue(key, out var text) ? text : key;

    /// <summary>Returns the next wording of a text that has several: KEY, KEY~2, KEY~3 … The device remembers which one comes next.</summary>
    public static string GetNextWording(string table, string key)
    {
        var (texts, heard, count) = (Load(table), $"heard_{key}", 1);
        while (texts.ContainsKey($"{key}~{count + 1}"))
            count++;
        var next = PlayerPrefs.GetInt(heard) % count;
        PlayerPrefs.SetInt(heard, next + 1);
        return Get(table, next == 0 ? key : $"{key}~{next + 1}");
    }

    static Dictionary<string, string> Load(string table)
    {
        var (tables, language) = (Current.Tables, Current.Language);
        if (tables.TryGetValue(table, out var loaded))
            return loaded;
        var entries = new Dictionary<string, string>();
        foreach (var source in language == Languages[0] ? [language] : new[] { Languages[0], language })
        {
            Read(table, source, entries);
            CustomTablePatcher.PostprocessTable(table, source, entries);
        }
        return tables[table] = entries;
    }

    /// <summary>Returns the table's own file and those that features add to it, called TABLE.NAME.json.</summary>
    public static IEnumerable<string> GetFiles(string table, string language)
    {
        // GetFileName keeps the search inside this folder, whatever the table's name contains
        var (folder, name) = (Path.Combine(ContentFolder.Find("texts"), language), Path.GetFileName(table));
        return Directory.Exists(folder) ? Directory.EnumerateFiles(folder, name + ".json")
            .Concat(Directory.EnumerateFiles(folder, name + ".*.json").Order(StringComparer.Ordinal)) : [];
    }

    static void Read(string table, string source, Dictionary<string, string> entries)
    {
        var isMissing = true;
        foreach (var path in GetFiles(table, source))
        {
            isMissing = false;
            try
            {
                foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path))!)
                    entries[key] = text;
            }
            catch (JsonException failure)
            {
                Log.Error($"The texts {source}/{Path.GetFileNameWithoutExtension(path)} are damaged: {failure.Message}");
            }
        }
        // only the first language needs all tables
        if (isMissing && source == Languages[0])
            Log.Error($"The texts {source}/{table} are missing");
    }
}
