using System.Collections.Concurrent;
using Vantor.RuntimeData;
using Vantor.SettingsData;

namespace Vantor.Server;

/// <summary>The data by which the server plays. The sections of its settings folder are also what it sends to its players.</summary>
public sealed class Settings(string contentFolder)
{
    readonly SettingsFolder sections = new(Path.Combine(contentFolder, "settings"));
    readonly ConcurrentDictionary<string, object> records = new();

    /// <summary>The sections that can be sent, by name.</summary>
    public string[] Sections => field ??= [.. sections.Sections];

    public EconomyConfigData Economy => Get<EconomyConfigData>("EconomyConfig");

    /// <summary>What players may not call themselves.</summary>
    public Censor ForbiddenWords => field ??= new(Directory.EnumerateFiles(Path.Combine(contentFolder, "words"), "*.json")
        .SelectMany(static file => GameJson.Read<string[]>(File.ReadAllText(file))!));

    public T Get<T>(string section) where T : class, new() =>
        (T)records.GetOrAdd(section, static (section, sections) => sections.Read<T>(section), sections);

    public byte[] ReadJson(string section) => sections.ReadJson(section);

    /// <summary>A fresh copy of what every player begins with.</summary>
    public PlayerData ReadStart() => GameJson.Read<PlayerData>(File.ReadAllText(Path.Combine(contentFolder, "server", "new-player.json")))!;
}
