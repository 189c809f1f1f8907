namespace Bench;

/// <summary>The game's settings, read once and shared by all figures.</summary>
static class Shared
{
    static readonly Lazy<Settings> settings = new(static () =>
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.Prepare();
        return settings;
    });

    public static Settings Settings => settings.Value;
}
