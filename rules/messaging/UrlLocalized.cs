namespace Vantor.SettingsData;

/// <summary>An address in one language.</summary>
public class UrlLocalized : LocalizationEntry
{
    public string url = "";
}
