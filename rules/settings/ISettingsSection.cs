namespace Vantor;

/// <summary>A container for one section of the settings.</summary>
public interface ISettingsSection : ISettingsScriptable, ISettingsPart
{
    /// <summary>The name of the section, in the server's answer and in the folder with the stored settings.</summary>
    string Section { get; }

    /// <summary>Converts the section that the server has sent to a record. The result is null if the stored record
    /// must be used. Changes nothing, so it can run on any thread.</summary>
    BaseData? Read(JsonElement? sent);
}
