namespace Tests.Game.App;

public sealed class ConfigurationDownloadTests : NetworkFaultTest
{
    readonly List<string> reports = [];

    public ConfigurationDownloadTests()
    {
        Assert.NotNull(WebRequestController.Instance);
        Log.MessageWritten += Note;
    }

    public override void Dispose()
    {
        Log.MessageWritten -= Note;
        base.Dispose();
    }

    void Note(LogLevel level, string text, Exception? failure)
    {
        if (text.StartsWith("settings", StringComparison.Ordinal))
            reports.Add(text);
    }

    [Theory]
    [InlineData("AuctionsConfig", """[null]""")]
    [InlineData("BuildingsConfig", """[{"id":null}]""")]
    [InlineData("MapLotsConfig", """{"no":"list"}""")]
    [InlineData("StatuesConfig", """{"statues":[null]}""")]
    [InlineData("GalleryConfig", """5""")]
    public void A_broken_section_is_reported_by_name_and_the_others_serve(string section, string invalidJson)
    {
        Proxy.Reply = (200,
            $$"""{"{{section}}":{{invalidJson}},"MysteryboxConfig":[{"id":"sent"}],"VisitConfig":{"id":"sent"},"ItemsConfig":[{"id":"sent"}]}""");
        var state = new RuntimeSystemInitializedScriptable("configuration");
        new SceneObject("start").Add<InitializeScriptableDatabasesSystem>(start => start.initializationState = state);
        RunUntil(() => state.Data.hasCompletedInitialization);
        Assert.True(state.Data.hasSuccessfullyInitialized);
        Assert.StartsWith($"settings \"{section}\"", Assert.Single(reports.Distinct()));
        Assert.Equal("sent", DataContainers.Get<SettingsVisitCityScriptable>().Data.id);
        Assert.NotNull(DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById("sent"));
        Assert.NotNull(DataContainers.Get<DatabaseItemsScriptable>().GetItemById("sent"));
        // the game must have loaded its own stored settings for the sections that were broken or missing in the download
        Assert.NotEmpty(DataContainers.Get<DatabaseAuctionsScriptable>().auctions);
        Assert.NotNull(DataContainers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("gallery_path"));
        Assert.NotEmpty(DataContainers.Get<DatabaseLotsScriptable>().Containers);
        Assert.NotEmpty(DataContainers.Get<DatabaseStatueBuildingsScriptable>().Containers);
        Assert.Equal("gallery", DataContainers.Get<SettingsGalleryScriptable>().Data.id);
    }
}
