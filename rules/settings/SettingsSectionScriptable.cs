namespace Vantor.SettingsData;

/// <summary>Serves the server's record of a section or, without one, the record that is stored with the game.</summary>
public abstract class SettingsSectionScriptable<T>(string section) : SettingsScriptable<T>, ISettingsSection where T : BaseData, new()
{
    public string Section => section;

    public DatabaseGlobalSettingsScriptable? Settings { private get; set; }

    public BaseData? Read(JsonElement? sent) => sent is { ValueKind: not JsonValueKind.Null } json ? Read(json) : WithoutSection();

    protected override T ReadStored() => Settings?.Folder?.Read(section, Read) ?? new T();

    protected virtual T? Read(JsonElement json) => GameJson.ReadWhole<T>(json);

    /// <summary>The record when the server left the section out; none for the stored one.</summary>
    protected virtual T? WithoutSection() => null;
}
