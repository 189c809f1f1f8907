namespace Vantor;

/// <summary>Replaces texts of a string table with those that the server has sent.</summary>
static class CustomTablePatcher
{
    public static void PostprocessTable(string table, string language, Dictionary<string, string> entries)
    {
        foreach (var patch in GameData.Get<SettingsLocalizationPatchScriptable>().Data.patches)
            if (patch.table == table && patch.GetEntryValue(language) is { } entry)
                entries[patch.id] = entry.value;
    }
}
