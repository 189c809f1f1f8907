using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Handles "configs" requests: sends the sections of the settings that the client asks for.</summary>
public sealed class SettingsEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    /// <summary>The cached JSON of each settings section, by the section's name.</summary>
    readonly ConcurrentDictionary<string, byte[]> jsonBySection = new();

    public SettingsEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet<SettingsSectionFilter>(EndpointType.GetConfigsForClient, GetSections);
    }

    /// <summary>Returns the JSON of the requested sections. A single section isn't wrapped in another JSON object.</summary>
    byte[] GetSections(Player player, SettingsSectionFilter filter, DateTime now)
    {
        if (filter.getConfig.Length > 0)
        {
            ApiException.ThrowUnless(filter.getConfig == "GameConfig", "Only GameConfig is given alone");
            return ReadSection("GameConfig");
        }

        var sections = filter.include.Length > 0
            ? filter.include.Split(',').Intersect(settings.SectionNames)
            : settings.SectionNames.Except(filter.exclude.Split(','));
        return JoinSections(sections, now);
    }

    /// <summary>Returns a JSON object with a field for each section, and the server's time.</summary>
    byte[] JoinSections(IEnumerable<string> sections, DateTime now)
    {
        var json = new MemoryStream();
        json.WriteByte((byte)'{');
        foreach (var section in sections)
        {
            json.Write(Encoding.UTF8.GetBytes($"\"{section}\":"));
            json.Write(ReadSection(section));
            json.WriteByte((byte)',');
        }

        json.Write(Encoding.UTF8.GetBytes($"\"serverTime\":\"{now:O}\"}}"));
        return json.ToArray();
    }

    byte[] ReadSection(string section) => jsonBySection.GetOrAdd(section, settings.ReadSectionJson);

    /// <summary>The requested sections: a single one, those in a list, or all except those in a list. The names in a list are separated by commas.</summary>
    public sealed record SettingsSectionFilter
    {
        /// <summary>The name of the single section.</summary>
        public string getConfig = "";

        public string include = "";
        public string exclude = "";
    }
}
