namespace Vantor;

/// <summary>A container whose record is one section of the configuration.</summary>
public interface ISettingsSection : ISettingsScriptable, ISettingsPart
{
    /// <summary>The section's name in the server's answer and among the stored settings.</summary>
    string Section { get; }

    /// <summary>The record of the section as the server sent it; none for the stored one. Touches nothing else: also for other threads.</summary>
    BaseData? Read(JsonElement? sent);
}
