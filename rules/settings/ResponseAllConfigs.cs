namespace Vantor;

/// <summary>Sections of the configuration. Each is read by the container that serves it, so that a broken one harms no other.</summary>
public class ResponseAllConfigs : GameResponseBase
{
    [JsonExtensionData] public Dictionary<string, JsonElement> sections = [];

    /// <summary>A section's record; none when the answer lacks the section.</summary>
    public T? Read<T>(string section) =>
        sections.TryGetValue(section, out var json) ? GameJson.ReadWhole<T>(json) : default;
}
