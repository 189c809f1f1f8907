namespace Tests.Game.App;

public sealed class ConfigurationDownloadTests : NetworkFaultTest
{
    readonly List<string> loggedReports = [];

    public ConfigurationDownloadTests()
    {
        // creates the object that sends requests, because no start of the game does it here
        Assert.NotNull(WebRequestController.Instance);
        Log.MessageWritten += RecordReport;
    }

    public override void Dispose()
    {
        Log.MessageWritten -= RecordReport;
        base.Dispose();
    }

    void RecordReport(LogLevel level, string text, Exception? failure)
    {
        if (text.StartsWith("settings", StringComparison.Ordinal))
            loggedReports.Add(text);
    }

    [Theory]
    [InlineData("AuctionsConfig", """[null]""")]
    [InlineData("BuildingsConfig", """[{"id":null}]""")]
    [InlineData("MapLotsConfig", """{"no":"list"}""")]
    [InlineData("StatuesConfig", """{"statues":[null]}""")]
    [InlineData("GalleryConfig", """5""")]
    public void Invalid_downloaded_section_is_logged_and_replaced_by_stored_settings(string section, string invalidJson)
    {
        // the server sends an invalid section, and three valid ones with the ID "sent"
        var download = $$"""
            {
              "{{section}}": {{invalidJson}},
              "MysteryboxConfig": [{"id": "sent"}],
              "VisitConfig": {"id": "sent"},
              "ItemsConfig": [{"id": "sent"}]
            }
            """;
        Proxy.ResponseWithoutServer = (200, download);
        var hasLoaded = LoadConfiguration();

        // the invalid section must be reported, perhaps more than once, but must not stop the start of the game
        Assert.True(hasLoaded);
        Assert.StartsWith($"settings \"{section}\"", Assert.Single(loggedReports.Distinct()));

        // the valid sections must be used
        Assert.Equal("sent", GameData.Get<SettingsVisitCityScriptable>().Data.id);
        Assert.NotNull(GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById("sent"));
        Assert.NotNull(GameData.Items.GetItemById("sent"));

        // the game must have loaded its own stored settings for the sections that were broken or missing in the download
        Assert.NotEmpty(GameData.Get<DatabaseAuctionsScriptable>().auctions);
        Assert.NotNull(GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("gallery_path"));
        Assert.NotEmpty(GameData.Get<DatabaseLotsScriptable>().RecordContainers);
        Assert.NotEmpty(GameData.Get<DatabaseStatueBuildingsScriptable>().RecordContainers);
        Assert.Equal("gallery", GameData.Get<SettingsGalleryScriptable>().Data.id);
    }

    /// <summary>Runs the step of the game's start that downloads the settings. Returns false if it fails, which would stop the start.</summary>
    bool LoadConfiguration()
    {
        var state = new RuntimeSystemInitializedScriptable("configuration");
        new SceneObject("start").Add<InitializeScriptableDatabasesSystem>(start => start.initializationState = state);
        RunUntil(() => state.Data.hasCompletedInitialization);
        return state.Data.hasSuccessfullyInitialized;
    }
}
