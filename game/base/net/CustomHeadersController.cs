namespace Vantor;

/// <summary>Headers about this device for the account service. The game's installation date and the region are determined once and then stored.</summary>
public static class CustomHeadersController
{
    public const string KEY_CREATION_DATE = "SaveCreationDate";
    public const string KEY_LOCALIZATION = "UserLocalization";
    const string keyInstallDate = "InstallDate";

    /// <summary>Returns the headers that each request to the account service contains.</summary>
    public static List<KeyValuePair<string, string>> ObtainHeaders() =>
    [
        new("x-kindra-platform", "android"),
        new("x-kindra-creation-date", GetOrCreatePreference(KEY_CREATION_DATE, static () => PlayerPrefs.GetString(keyInstallDate))),
        new("x-kindra-device-location", Region),
    ];

    /// <summary>The region's three-letter ISO code in lower case, or "null" if the system's culture has no region.</summary>
    public static string Region => GetOrCreatePreference(KEY_LOCALIZATION, DetectRegion);

    public static void SetCreationDatePrefs(string value) => PlayerPrefs.SetString(KEY_CREATION_DATE, value);

    /// <summary>Returns a saved preference. If it is missing, creates and saves it first.</summary>
    static string GetOrCreatePreference(string key, Func<string> create)
    {
        if (PlayerPrefs.GetString(key).Length == 0)
            PlayerPrefs.SetString(key, create());
        return PlayerPrefs.GetString(key);
    }

    /// <summary>Returns the region's three-letter code, or the text "null" if the system's culture only has a language.</summary>
    static string DetectRegion()
    {
        try
        {
            var region = new RegionInfo(CultureInfo.CurrentCulture.Name);
            return region.ThreeLetterISORegionName.ToLowerInvariant();
        }
        catch (ArgumentException)
        {
            return "null";
        }
    }
}
