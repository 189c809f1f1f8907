namespace Vantor;

/// <summary>A container for one section of the settings.</summary>
public interface ISettingsSection : ISettingsScriptable, ISettingsPart
{
    /// <summary>The name of this settings section, such as "ScoutConfig". The server's response and the game's own files use the same name.</summary>
    string SectionName { get; }

    /// <summary>Creates a record from the JSON of one settings section. Returns null if the stored settings must be used instead.
    /// Changes no other data, so it can run on any thread.</summary>
    BaseData? ParseSection(JsonElement? serverSection);
}
