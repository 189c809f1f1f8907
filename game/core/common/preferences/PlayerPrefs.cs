namespace Vantor;

/// <summary>Small values that this device keeps, by key. They are written with the step in which one has changed.</summary>
public sealed class PlayerPrefs
{
    Dictionary<string, string> values = [];
    string file = "";
    bool hasChanged;

    static PlayerPrefs Now => World.Current.Slot<PlayerPrefs>();

    /// <summary>Reads what earlier starts have kept. Without a file the values live as long as the game.</summary>
    public static void Open(string file)
    {
        var prefs = Now;
        prefs.file = file;
        try
        {
            if (File.Exists(file))
                prefs.values = GameJson.Read<Dictionary<string, string>>(File.ReadAllText(file)) ?? [];
        }
        catch (JsonException failure)
        {
            Log.Exception(failure, "preferences");
            WholeFile.PutAside(file);
        }
        World.Current.StepEnds += Save;
    }

    /// <summary>Writes what has changed, if anything has.</summary>
    public static void Save()
    {
        var prefs = Now;
        if (!prefs.hasChanged || prefs.file.Length == 0)
            return;
        prefs.hasChanged = false;
        try
        {
            WholeFile.Write(prefs.file, Encoding.UTF8.GetBytes(GameJson.Write(prefs.values)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Exception(failure, "preferences");
        }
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
