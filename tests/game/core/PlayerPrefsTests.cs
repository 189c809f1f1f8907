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
        PlayerPrefs.Open(FilePath);
        StringTables.LoadSavedLanguage();
        StringTables.Language = "de";
        Assert.Equal("de", ReadAfterRestart(static () =>
        {
            StringTables.LoadSavedLanguage();
            return StringTables.Language;
        }));
    }

    [Fact]
    public void Preferences_are_kept_after_a_restart()
    {
        PlayerPrefs.Open(FilePath);
        PlayerPrefs.SetBool("seen", true);
        PlayerPrefs.SetObject("days", (List<int>)[1, 2]);
        Assert.Equal((true, 2), ReadAfterRestart(static () => (PlayerPrefs.GetBool("seen"), PlayerPrefs.GetObject<List<int>>("days", []).Count)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Failed_saving_of_preferences_is_retried_later_or_when_the_game_ends(bool endsGame)
    {
        PlayerPrefs.Open(FilePath);
        var obstacle = Directory.CreateDirectory(FilePath + ".new").FullName;
        PlayerPrefs.SetInt("level", 7);
        StepWorld();
        Directory.Delete(obstacle);
        Assert.False(File.Exists(FilePath));
        if (endsGame)
            PlayerPrefs.Close();
        else
            StepWorld(400);
        Assert.Equal(7, ReadAfterRestart(static () => PlayerPrefs.GetInt("level")));
    }

    [Fact]
    public void Unreadable_preferences_return_default_values()
    {
        PlayerPrefs.SetString("days", "{nonsense");
        Assert.Equal(7, PlayerPrefs.GetObject<int[]>("days", [7])[0]);
        Assert.Equal(3, PlayerPrefs.GetInt("days", 3));
        File.WriteAllText(FilePath, "nonsense");
        Assert.Equal(5, ReadAfterRestart(static () => PlayerPrefs.GetInt("days", 5)));
        Assert.True(File.Exists(FilePath + ".unreadable"));
    }

    [Theory]
    [InlineData("pt-BR", "bra")]
    [InlineData("en", "null")]
    public void Device_region_is_detected_only_once(string culture, string expectedRegion)
    {
        var originalCulture = CultureInfo.CurrentCulture;
        try
        {
            PlayerPrefs.SetString("InstallDate", "2024-05-01");
            foreach (var current in new[] { culture, "en-US" })
            {
                CultureInfo.CurrentCulture = new CultureInfo(current);
                Assert.Equal(["android", "2024-05-01", expectedRegion], CustomHeadersController.ObtainHeaders().Select(static header => header.Value));
            }
        }
        finally
        {
            CultureInfo.CurrentCulture = originalCulture;
        }
    }
}
