namespace Vantor.SettingsData;

/// <summary>A web address for one language.</summary>
public class UrlLocalized : LocalizationEntry
{
    public string url = "";
}
