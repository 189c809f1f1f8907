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
        var wordingCount = 1;
        while (texts.ContainsKey($"{key}~{wordingCount + 1}"))
            wordingCount++;

        // the number of the last wording is stored; 0 if there was none yet
        var preferenceKey = $"heard_{key}";
        var lastWording = PlayerPrefs.GetInt(preferenceKey);
        var nextWording = lastWording % wordingCount + 1;
        PlayerPrefs.SetInt(preferenceKey, nextWording);
        return Get(table, nextWording == 1 ? key : $"{key}~{nextWording}");
    }

    /// <summary>Returns the texts of a table by their keys. The table is read from its files on first use.</summary>
    static Dictionary<string, string> LoadTable(string table)
    {
        var tables = CurrentState.Tables;
        if (tables.TryGetValue(table, out var loadedTexts))
            return loadedTexts;

        // the first language's texts remain where the current language has none
        var texts = new Dictionary<string, string>();
        ReadTexts(table, Languages[0], texts);
        if (CurrentState.Language != Languages[0])
            ReadTexts(table, CurrentState.Language, texts);

        tables[table] = texts;
        return texts;
    }

    /// <summary>Adds a table's texts in one language, and replaces those that have the same keys.</summary>
    static void ReadTexts(string table, string language, Dictionary<string, string> texts)
    {
        ReadFiles(table, language, texts);
        CustomTablePatcher.PostprocessTable(table, language, texts);
    }

    /// <summary>Returns the paths of the table's file, TABLE.json, and of the files that features add to it, TABLE.NAME.json.</summary>
    public static IEnumerable<string> GetTableFiles(string table, string language)
    {
        var folder = Path.Combine(ContentFolder.GetSubfolderPath("texts"), language);
        if (!Directory.Exists(folder))
            return [];

        // GetFileName removes folders from the table's name, so that only files in the language's folder are found
        var name = Path.GetFileName(table);
        var mainFile = Directory.EnumerateFiles(folder, name + ".json");
        var addedFiles = Directory.EnumerateFiles(folder, name + ".*.json").Order(StringComparer.Ordinal);
        return mainFile.Concat(addedFiles);
    }

    static void ReadFiles(string table, string language, Dictionary<string, string> texts)
    {
        var hasFile = false;
        foreach (var path in GetTableFiles(table, language))
        {
            hasFile = true;
            ReadFile(path, language, texts);
        }

        // only the first language must have all tables
        if (!hasFile && language == Languages[0])
            Log.Error($"The texts {language}/{table} are missing");
    }

    static void ReadFile(string path, string language, Dictionary<string, string> texts)
    {
        try
        {
            foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path))!)
                texts[key] = text;
        }
        catch (JsonException failure)
        {
            Log.Error($"The texts {language}/{Path.GetFileNameWithoutExtension(path)} are damaged: {failure.Message}");
        }
    }

    sealed class State
    {
        public readonly Dictionary<string, Dictionary<string, string>> Tables = [];
        public string Language = Languages[0];
        public Action? Changed;

        public State() => SetNumberFormat(Language);
    }
}
