namespace Bench;

/// <summary>The game's settings, read once and shared by all figures.</summary>
static class BenchmarkSettings
{
    static readonly Lazy<Settings> settings = new(static () =>
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        return settings;
    });

    public static Settings Settings => settings.Value;
}
