using System.Collections.Concurrent;

namespace Vantor.Server;

/// <summary>The settings by which the server plays and which it sends to its players.</summary>
public sealed class Settings(SettingsFolder folder)
{
    readonly ConcurrentDictionary<string, object> records = new();

    /// <summary>The sections that can be sent, by name.</summary>
    public string[] Sections { get; } = [.. folder.Sections];

    public T Get<T>(string section) where T : class, new() =>
        (T)records.GetOrAdd(section, static (section, folder) => folder.Read<T>(section), folder);

    public byte[] ReadJson(string section) => folder.ReadJson(section);
}
