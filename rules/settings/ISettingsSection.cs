using System.Text.Json;

namespace Vantor;

/// <summary>A container whose record is one section of the configuration.</summary>
public interface ISettingsSection : ISettingsScriptable, ISettingsPart
{
    /// <summary>The section's name in the server's answer and among the stored settings.</summary>
    string Section { get; }

    /// <summary>Takes the section as the server sent it; one that doesn't read fails and changes nothing.</summary>
    void Initialize(JsonElement? sent);
}
