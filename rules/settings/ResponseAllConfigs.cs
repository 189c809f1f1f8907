namespace Vantor;

/// <summary>The settings that the server has sent. Each container reads only its own section, so that an invalid section doesn't affect the others.</summary>
public class ResponseAllConfigs : GameResponseBase
{
    [JsonExtensionData] public Dictionary<string, JsonElement> sections = [];

    /// <summary>Returns the record of a section, or null if the answer doesn't contain it.</summary>
    public T? Read<T>(string section) =>
        sections.TryGetValue(section, out var json) ? GameJson.ReadStrict<T>(json) : default;
}
