namespace Vantor.SettingsData;

/// <summary>An offer's texts in one language.</summary>
public class LocalizationPair : LocalizationEntry
{
    public string? title;
    public string? subTitle;
}
