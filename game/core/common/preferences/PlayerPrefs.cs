namespace Vantor;

/// <summary>Stores small values on this device, by key. Changes are saved at the end of the frame in which they were made.</summary>
public sealed class PlayerPrefs
{
    const double retrySeconds = 5;

    Dictionary<string, string> values = [];
    string filePath = "";
    bool hasChanged;

    /// <summary>After a failed attempt, the values aren't saved before this time, in seconds of the world's clock.</summary>
    double retryTime;

    static PlayerPrefs CurrentPreferences => World.Current.GetSingleton<PlayerPrefs>();

    /// <summary>Loads the stored values from a file, and saves all later changes to the same file.
    /// Without this call, values are lost when the game closes.</summary>
    /// <exception cref="StorageException">The file exists, but can't be opened.</exception>
    public static void Open(string file)
    {
        var prefs = CurrentPreferences;
        prefs.values = ReadValues(file);
        prefs.filePath = file;
        World.Current.StepEnds -= Save;
        World.Current.StepEnds += Save;
    }

    /// <summary>Loads the stored values from a file that another running game may be using. If the file can't be read, there are no values.
    /// The file is never changed.</summary>
    public static void OpenReadOnly(string file)
    {
        try
        {
            CurrentPreferences.values = ReadValues(file, renamesDamagedFile: false);
        }
        catch (StorageException)
        {
            // if the file can't be opened, the game starts without stored values
        }
    }

    /// <summary>Reads the values in a file. Returns no values if the file is missing or damaged.</summary>
    /// <param name="renamesDamagedFile">True to keep a damaged file under another name, so that the next save doesn't replace it.</param>
    static Dictionary<string, string> ReadValues(string file, bool renamesDamagedFile = true)
    {
        try
        {
            var json = AtomicFile.ReadTextIfExists(file) ?? "";
            return GameJson.Deserialize<Dictionary<string, string>>(json) ?? [];
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "preferences");
            if (renamesDamagedFile)
                AtomicFile.RenameDamagedFile(file);
            return [];
        }
    }

    /// <summary>Saves the stored values if they have changed. If saving fails, it is tried again some seconds later.</summary>
    public static void Save()
    {
        var prefs = CurrentPreferences;
        var hasFile = prefs.filePath.Length > 0;
        if (!hasFile || !prefs.hasChanged)
            return;

        var isWaitingForRetry = World.Current.Time.RealSeconds < prefs.retryTime;
        if (isWaitingForRetry)
            return;

        try
        {
            AtomicFile.Write(prefs.filePath, Encoding.UTF8.GetBytes(GameJson.Serialize(prefs.values)));
            prefs.hasChanged = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "preferences");
            prefs.retryTime = World.Current.Time.RealSeconds + retrySeconds;
        }
    }

    /// <summary>Writes changed preferences to the file immediately, even if the last attempt has failed only a moment ago.</summary>
    public static void SaveNow()
    {
        CurrentPreferences.retryTime = 0;
        Save();
    }

    public static bool HasKey(string key) => CurrentPreferences.values.ContainsKey(key);

    public static string GetString(string key, string defaultValue = "") => CurrentPreferences.values.GetValueOrDefault(key, defaultValue);

    public static void SetString(string key, string value)
    {
        var prefs = CurrentPreferences;
        var isAlreadyStored = prefs.values.TryGetValue(key, out var storedValue) && storedValue == value;
        if (isAlreadyStored)
            return;

        prefs.values[key] = value;
        prefs.hasChanged = true;
    }

    public static int GetInt(string key, int defaultValue = 0) =>
        int.TryParse(GetString(key), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
}
