namespace Vantor.SettingsData;

/// <summary>Base class of a container for one section of the settings.
/// It uses the server's section or, if the server hasn't sent it, the one that is stored with the game.</summary>
public abstract class SettingsSectionScriptable<T>(string section) : SettingsScriptable<T>, ISettingsSection where T : BaseData, new()
{
    public string SectionName => section;

    public DatabaseGlobalSettingsScriptable? ParentSettings { private get; set; }

    public BaseData? ParseSection(JsonElement? serverSection)
    {
        if (serverSection is null || serverSection.Value.ValueKind == JsonValueKind.Null)
            return GetRecordWithoutSection();
        return ParseSection(serverSection.Value);
    }

    protected override T ReadStoredRecord() => ParentSettings?.StoredSettingsFolder?.ReadSection(section, ParseSection) ?? new T();

    protected virtual T? ParseSection(JsonElement json) => GameJson.DeserializeRejectingInvalidNulls<T>(json);

    /// <summary>Returns the settings to use if the server hasn't sent any for this container.
    /// Null means that the settings from the game's own files are used.</summary>
    protected virtual T? GetRecordWithoutSection() => null;
}
