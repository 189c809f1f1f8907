using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>Handles "configs" requests: sends the sections of the settings that the client asks for.</summary>
public sealed class SettingsEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    /// <summary>The cached JSON of each settings section, by the section's name.</summary>
    readonly ConcurrentDictionary<string, byte[]> sectionJson = new();

    public SettingsEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet<SettingsSectionFilter>(EndpointType.GetConfigsForClient, GetSections);
    }

    object GetSections(Player player, SettingsSectionFilter choice, DateTime now)
    {
        if (choice.getConfig.Length > 0)
        {
            ApiException.ThrowUnless(choice.getConfig == "GameConfig", "Only GameConfig is given alone");
            return ReadSection("GameConfig");
        }

        var sections = choice.include.Length > 0
            ? choice.include.Split(',').Intersect(settings.SectionNames)
            : settings.SectionNames.Except(choice.exclude.Split(','));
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

    byte[] ReadSection(string section) => sectionJson.GetOrAdd(section, settings.ReadSectionJson);

    /// <summary>The requested sections: a single one, those in a list, or all except those in a list.</summary>
    public sealed record SettingsSectionFilter
    {
        public string getConfig = "";
        public string include = "";
        public string exclude = "";
    }
}
