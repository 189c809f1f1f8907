namespace Vantor;

/// <summary>Provides the game's texts in the player's language, by table and key.</summary>
public static class StringTables
{
    const string LANGUAGE_PREFERENCE = "language";

    /// <summary>The available languages. If a text is missing in another language, the first language's text is used.</summary>
    public static readonly IReadOnlyList<string> Languages = ["en", "de"];

    static State CurrentState => World.Current.GetSingleton<State>();

    /// <summary>Raised when texts must be read again, for example after a change of language.</summary>
    public static event Action? TextsChanged
    {
        add => CurrentState.Changed += value;
        remove => CurrentState.Changed -= value;
    }

    /// <summary>The current language, one of <see cref="Languages"/>. Other values are ignored.</summary>
    public static string Language
    {
        get => CurrentState.Language;
        set
        {
            if (value == CurrentState.Language || !Languages.Contains(value))
                return;

            CurrentState.Language = value;
            SetNumberFormat(value);
            ReloadTexts();
        }
    }

    /// <summary>Selects the language that was last used on this device, or else the device's own.
    /// The player's settings can't be used for this, because they are loaded later than the first texts.</summary>
    public static void LoadSavedLanguage()
    {
        Language = PlayerPrefs.GetString(LANGUAGE_PREFERENCE, CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);
        TextsChanged += static () => PlayerPrefs.SetString(LANGUAGE_PREFERENCE, Language);
    }

    // sets the number format for all threads; CurrentCulture would only change it for the current task
    static void SetNumberFormat(string language) => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo(language);

    /// <summary>Drops the loaded tables, so that new texts from the server are applied.</summary>
    public static void ReloadTexts()
    {
        CurrentState.Tables.Clear();
        CurrentState.Changed?.Invoke();
    }

    public static bool HasText(string table, string key) => LoadTable(table).ContainsKey(key);

    /// <summary>Returns the text, or its key if no language has it.</summary>
    public static string Get(string table, string key) => LoadTable(table).TryGetValue(key, out var text) ? text : key;

    /// <summary>Returns one of several wordings of a text. Each call returns the next wording. Their keys are KEY, KEY~2, KEY~3 …</summary>
    public static string GetNextWording(string table, string key)
    {
        var texts = LoadTable(table);
        var preferenceKey = $"heard_{key}";
        var count = 1;
        while (texts.ContainsKey($"{key}~{count + 1}"))
            count++;
        var next = PlayerPrefs.GetInt(preferenceKey) % count;
        PlayerPrefs.SetInt(preferenceKey, next + 1);
        return Get(table, next == 0 ? key : $"{key}~{next + 1}");
    }

    static Dictionary<string, string> LoadTable(string table)
    {
        var tables = CurrentState.Tables;
        var language = CurrentState.Language;
        if (tables.TryGetValue(table, out var loaded))
            return loaded;

        var entries = new Dictionary<string, string>();
        foreach (var sourceLanguage in language == Languages[0] ? [language] : new[] { Languages[0], language })
        {
            ReadFiles(table, sourceLanguage, entries);
            CustomTablePatcher.PostprocessTable(table, sourceLanguage, entries);
        }

        return tables[table] = entries;
    }

    /// <summary>Returns the paths of the table's file, TABLE.json, and of the files that features add to it, TABLE.NAME.json.</summary>
    public static IEnumerable<string> GetTableFiles(string table, string language)
    {
        // GetFileName removes folders from the table's name, so that only files in the language's folder are found
        var folder = Path.Combine(ContentFolder.GetSubfolderPath("texts"), language);
        var name = Path.GetFileName(table);
        return Directory.Exists(folder) ? Directory.EnumerateFiles(folder, name + ".json")
            .Concat(Directory.EnumerateFiles(folder, name + ".*.json").Order(StringComparer.Ordinal)) : [];
    }

    static void ReadFiles(string table, string language, Dictionary<string, string> entries)
    {
        var isMissing = true;
        foreach (var path in GetTableFiles(table, language))
        {
            isMissing = false;
            try
            {
                foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path))!)
                    entries[key] = text;
            }
            catch (JsonException failure)
            {
                Log.Error($"The texts {language}/{Path.GetFileNameWithoutExtension(path)} are damaged: {failure.Message}");
            }
        }

        // only the first language must have all tables
        if (isMissing && language == Languages[0])
            Log.Error($"The texts {language}/{table} are missing");
    }

    sealed class State
    {
        public readonly Dictionary<string, Dictionary<string, string>> Tables = [];
        public string Language = Languages[0];
        public Action? Changed;

        public State() => SetNumberFormat(Language);
    }
}
