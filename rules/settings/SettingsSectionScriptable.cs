namespace Vantor.SettingsData;

/// <summary>Base class of a container for one section of the settings.
/// It uses the server's section or, if the server hasn't sent it, the one that is stored with the game.</summary>
public abstract class SettingsSectionScriptable<T>(string section) : SettingsScriptable<T>, ISettingsSection where T : BaseData, new()
{
    public string SectionName => section;

    public DatabaseGlobalSettingsScriptable? AllGameSettings { private get; set; }

    public BaseData? ConvertSectionToRecord(JsonElement? serverSection) =>
        serverSection is { ValueKind: not JsonValueKind.Null } json ? ConvertSectionToRecord(json) : GetRecordWithoutSection();

    protected override T ReadStoredRecord() => AllGameSettings?.StoredSettingsFolder?.ReadSection(section, ConvertSectionToRecord) ?? new T();

    protected virtual T? ConvertSectionToRecord(JsonElement json) => GameJson.DeserializeStrictly<T>(json);

    /// <summary>Returns the settings to use if the server hasn't sent any for this container.
    /// Null means that the settings from the game's own files are used.</summary>
    protected virtual T? GetRecordWithoutSection() => null;
}
