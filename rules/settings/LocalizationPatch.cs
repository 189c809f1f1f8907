namespace Vantor.SettingsData;

/// <summary>A text from the server that replaces one of the game's texts, in one or several languages.</summary>
public class LocalizationPatch
{
    /// <summary>The key of the game text that this entry replaces.</summary>
    public string id = "";
    public string table = "";
    public LocalizationPatchEntry[] entries = [];

    public LocalizationPatchEntry? GetEntryValue(string language) => Array.Find(entries, entry => entry.language == language);
}
