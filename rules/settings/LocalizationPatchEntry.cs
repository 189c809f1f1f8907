namespace Vantor.SettingsData;

public class LocalizationPatchEntry : LocalizationEntry
{
    public string value = "";
}
