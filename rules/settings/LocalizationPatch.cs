namespace Vantor.SettingsData;

/// <summary>One text that replaces a text of the game. It can be given in several languages.</summary>
public class LocalizationPatch
{
    /// <summary>The text's key.</summary>
    public string id = "";
    public string table = "";
    public LocalizationPatchEntry[] entries = [];

    public LocalizationPatchEntry? GetEntryValue(string language) => Array.Find(entries, entry => entry.language == language);
}
