namespace Vantor;

/// <summary>All texts of the game in the language that the player chose, by table and key.</summary>
public static class StringTables
{
    const string LANGUAGE = "language";

    /// <summary>Languages that the game speaks, the first one for texts that another lacks.</summary>
    public static readonly IReadOnlyList<string> Languages = ["en", "de"];

    sealed class State
    {
        public readonly Dictionary<string, Dictionary<string, string>> Tables = [];
        public string Language = Languages[0];
        public Action? Changed;

        public State() => WriteNumbersIn(Language);
    }

    static State Now => World.Current.Slot<State>();

    /// <summary>Told after a change of language; texts on screen listen.</summary>
    public static event Action? Changed
    {
        add => Now.Changed += value;
        remove => Now.Changed -= value;
    }

    /// <summary>A locale code of <see cref="Languages"/>; another one leaves it as it is.</summary>
    public static string Language
    {
        get => Now.Language;
        set
        {
            if (value == Now.Language || !Languages.Contains(value))
                return;
            Now.Language = value;
            WriteNumbersIn(value);
            Reload();
        }
    }

    /// <summary>Speaks the language that was seen last on this device, at first that of the device: the first words are seen long before the player's options are read.</summary>
    public static void KeepLanguage()
    {
        Language = PlayerPrefs.GetString(LANGUAGE, CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);
        Changed += static () => PlayerPrefs.SetString(LANGUAGE, Language);
    }

    // a culture set for the current flow alone would be gone after the task that changed the language
    static void WriteNumbersIn(string language) => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo(language);

    /// <summary>Forgets the loaded tables, so that patches that arrived since are applied.</summary>
    public static void Reload()
    {
        Now.Tables.Clear();
        Now.Changed?.Invoke();
    }

    public static bool Has(string table, string key) => Load(table).ContainsKey(key);

    /// <summary>The text; the key itself where no language has one.</summary>
    public static string Get(string table, string key) => Load(table).TryGetValue(key, out var text) ? text : key;

    /// <summary>Of the wordings of a key (KEY, KEY~2, KEY~3 …) the one that wasn't heard for longest, be it since another day.</summary>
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
        var (tables, language) = (Now.Tables, Now.Language);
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

    /// <summary>The table's own file, and those that features add to it: TABLE.NAME.json.</summary>
    public static IEnumerable<string> FilesOf(string table, string language)
    {
        // the name comes from code, and is a file only if it is one of ours
        var (folder, name) = (Path.Combine(ContentFolder.Find("texts"), language), Path.GetFileName(table));
        return Directory.Exists(folder) ? Directory.EnumerateFiles(folder, name + ".json").Concat(Directory.EnumerateFiles(folder, name + ".*.json").Order(StringComparer.Ordinal)) : [];
    }

    static void Read(string table, string source, Dictionary<string, string> entries)
    {
        var isMissing = true;
        foreach (var path in FilesOf(table, source))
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
        // a language may lack a table, the first one may not
        if (isMissing && source == Languages[0])
            Log.Error($"The texts {source}/{table} are missing");
    }
}
