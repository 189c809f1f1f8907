using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Handles "configs" requests: sends the sections of the settings that the client asks for.</summary>
public sealed class ConfigEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    /// <summary>The cached JSON of each section, by the section's name.</summary>
    readonly ConcurrentDictionary<string, byte[]> texts = new();

    public ConfigEndpoints(Settings settings)
    {
        this.settings = settings;
        Get<Choice>(EndpointType.GetConfigsForClient, Configs);
    }

    /// <summary>The requested sections: a single one, those in a list, or all except those in a list.</summary>
    public sealed record Choice
    {
        public string getConfig = "";
        public string include = "";
        public string exclude = "";
    }

    object Configs(Player player, Choice choice, DateTime now)
    {
        if (choice.getConfig.Length > 0)
        {
            ApiException.ThrowUnless(choice.getConfig == "GameConfig", "Only GameConfig is given alone");
            return Read("GameConfig");
        }
        var sections = choice.include.Length > 0
            ? choice.include.Split(',').Intersect(settings.Sections)
            : settings.Sections.Except(choice.exclude.Split(','));
        var json = new MemoryStream();
        json.WriteByte((byte)'{');
        foreach (var section in sections)
        {
            json.Write(Encoding.UTF8.GetBytes($"\"{section}\":"));
            json.Write(Read(section));
            json.WriteByte((byte)',');
        }
        json.Write(Encoding.UTF8.GetBytes($"\"serverTime\":\"{now:O}\"}}"));
        return json.ToArray();
    }

    byte[] Read(string section) => texts.GetOrAdd(section, settings.ReadJson);
}
