namespace Tests.Game.Core;

public sealed class PlayerPrefsTests : WorldTest
{
    readonly string folder = Directory.CreateTempSubdirectory("preferences-").FullName;

    string FilePath => Path.Combine(folder, "preferences.json");

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Saves the preferences, loads them in a new world as the next start of the game does, and returns a value from them.</summary>
    T ReadAfterRestart<T>(Func<T> read)
    {
        StepWorld();
        using var next = new World(Clock);
        PlayerPrefs.Open(FilePath);
        return read();
    }

    [Fact]
    public void Game_starts_in_the_last_used_language()
    {
        // the player chooses German
        PlayerPrefs.Open(FilePath);
        StringTables.LoadSavedLanguage();
        StringTables.Language = "de";

        var languageAfterRestart = ReadAfterRestart(static () =>
        {
            StringTables.LoadSavedLanguage();
            return StringTables.Language;
        });
        Assert.Equal("de", languageAfterRestart);
    }

    [Fact]
    public void Preferences_are_kept_after_a_restart()
    {
        PlayerPrefs.Open(FilePath);
        PlayerPrefs.SetBool("seen", true);
        PlayerPrefs.SetObject("days", (List<int>)[1, 2]);

        var (isSeen, days) = ReadAfterRestart(static () => (PlayerPrefs.GetBool("seen"), PlayerPrefs.GetObject<List<int>>("days", [])));
        Assert.True(isSeen);
        Assert.Equal([1, 2], days);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Failed_saving_of_preferences_is_retried_later_or_when_the_game_ends(bool endsGame)
    {
        PlayerPrefs.Open(FilePath);

        // saving fails while a folder has the name of the file that is written first
        var obstacle = Directory.CreateDirectory(FilePath + ".new").FullName;
        PlayerPrefs.SetInt("level", 7);
        StepWorld();
        Assert.False(File.Exists(FilePath));
        Directory.Delete(obstacle);

        // the next attempt follows after five seconds, or when the game ends
        if (endsGame)
            PlayerPrefs.SaveNow();
        else
            StepWorld(6 * GameTime.StepsPerSecond);
        Assert.Equal(7, ReadAfterRestart(static () => PlayerPrefs.GetInt("level")));
    }

    [Fact]
    public void Unreadable_preferences_return_default_values()
    {
        // one value is neither a list nor a number
        PlayerPrefs.SetString("days", "{nonsense");
        Assert.Equal([7], PlayerPrefs.GetObject<int[]>("days", [7]));
        Assert.Equal(3, PlayerPrefs.GetInt("days", defaultValue: 3));

        // the whole file is unreadable; it must be kept under another name
        File.WriteAllText(FilePath, "nonsense");
        Assert.Equal(5, ReadAfterRestart(static () => PlayerPrefs.GetInt("days", defaultValue: 5)));
        Assert.True(File.Exists(FilePath + ".unreadable"));
    }

    /// <param name="culture">The system's language, with or without a country.</param>
    /// <param name="expectedRegion">The code of the country. The game sends the text "null" to the server if there is no country.</param>
    [Theory]
    [InlineData("pt-BR", "bra")]
    [InlineData("en", "null")]
    public void Device_region_is_detected_only_once(string culture, string expectedRegion)
    {
        var originalCulture = CultureInfo.CurrentCulture;
        try
        {
            PlayerPrefs.SetString("InstallDate", "2024-05-01");

            // the three headers contain the platform, the date of the installation and the region
            string[] expectedValues = ["android", "2024-05-01", expectedRegion];
            CultureInfo.CurrentCulture = new CultureInfo(culture);
            Assert.Equal(expectedValues, GetHeaderValues());

            // the region is saved now, so another culture must not change it to "usa"
            CultureInfo.CurrentCulture = new CultureInfo("en-US");
            Assert.Equal(expectedValues, GetHeaderValues());
        }
        finally
        {
            CultureInfo.CurrentCulture = originalCulture;
        }

        static IEnumerable<string> GetHeaderValues() => CustomHeadersController.ObtainHeaders().Select(static header => header.Value);
    }
}
