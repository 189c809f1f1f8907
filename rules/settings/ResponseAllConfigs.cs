namespace Vantor;

/// <summary>The settings that the server has sent, as JSON by section.
/// Each section is converted separately, so that an invalid one doesn't affect the others.</summary>
public class ResponseAllConfigs : GameResponseBase
{
    [JsonExtensionData] public Dictionary<string, JsonElement> sections = [];

    /// <summary>Converts the settings section with this name from JSON to an object. Returns null if the server hasn't sent this section.</summary>
    public T? Read<T>(string section) =>
        sections.TryGetValue(section, out var json) ? GameJson.DeserializeRejectingInvalidNulls<T>(json) : default;
}
