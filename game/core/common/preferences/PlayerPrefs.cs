namespace Vantor;

/// <summary>Stores small values on this device, by key. Changes are saved at the end of the step in which they were made.</summary>
public sealed class PlayerPrefs
{
    const double secondsToNextTry = 5;

    Dictionary<string, string> values = [];
    string file = "";
    bool hasChanged;
    double nextTry;

    static PlayerPrefs Now => World.Current.Slot<PlayerPrefs>();

    /// <summary>Loads the stored values, and saves changes to this file from now on. Without this call, values are lost when the game closes.</summary>
    /// <exception cref="StorageFault">The file exists, but can't be opened.</exception>
    public static void Open(string file)
    {
        var prefs = Now;
        prefs.values = Read(file);
        prefs.file = file;
        World.Current.StepEnds -= Save;
        World.Current.StepEnds += Save;
    }

    /// <summary>Loads the values from a file that another running game is using, as far as possible. The file is never changed.</summary>
    public static void Borrow(string file)
    {
        try
        {
            Now.values = Read(file, isOwn: false);
        }
        catch (StorageFault)
        {
            // if the file can't be opened, the game starts without stored values
        }
    }

    static Dictionary<string, string> Read(string file, bool isOwn = true)
    {
        try
        {
            return GameJson.Read<Dictionary<string, string>>(WholeFile.ReadText(file) ?? "") ?? [];
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "preferences");
            if (isOwn)
                WholeFile.PutAside(file);
            return [];
        }
    }

    /// <summary>Saves the values if they have changed. If that fails, it is tried again some seconds later.</summary>
    public static void Save()
    {
        var prefs = Now;
        if (!prefs.hasChanged || prefs.file.Length == 0 || World.Current.Time.Real < prefs.nextTry)
            return;
        try
        {
            WholeFile.Write(prefs.file, Encoding.UTF8.GetBytes(GameJson.Write(prefs.values)));
            prefs.hasChanged = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "preferences");
            prefs.nextTry = World.Current.Time.Real + secondsToNextTry;
        }
    }

    /// <summary>Saves the values now, even if saving has just failed.</summary>
    public static void Close()
    {
        Now.nextTry = 0;
        Save();
    }

    public static bool HasKey(string key) => Now.values.ContainsKey(key);

    public static string GetString(string key, string defaultValue = "") => Now.values.GetValueOrDefault(key, defaultValue);

    public static void SetString(string key, string value)
    {
        var prefs = Now;
        if (prefs.values.TryGetValue(key, out var known) && known == value)
            return;
        prefs.values[key] = value;
        prefs.hasChanged = true;
    }

    public static int GetInt(string key, int defaultValue = 0) =>
        int.TryParse(GetString(key), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
}
