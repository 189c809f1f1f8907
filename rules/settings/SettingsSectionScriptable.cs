namespace Vantor.SettingsData;

/// <summary>A container for one section of the settings. It uses the server's record, or the stored one if the server hasn't sent any.</summary>
public abstract class SettingsSectionScriptable<T>(string section) : SettingsScriptable<T>, ISettingsSection where T : BaseData, new()
{
    public string Section => section;

    public DatabaseGlobalSettingsScriptable? Settings { private get; set; }

    public BaseData? Read(JsonElement? sent) => sent is { ValueKind: not JsonValueKind.Null } json ? Read(json) : GetRecordWithoutSection();

    protected override T ReadStored() => Settings?.Folder?.Read(section, Read) ?? new T();

    protected virtual T? Read(JsonElement json) => GameJson.ReadStrict<T>(json);

    /// <summary>Returns the record to use if the server hasn't sent this section. Null means the stored record.</summary>
    protected virtual T? GetRecordWithoutSection() => null;
}
