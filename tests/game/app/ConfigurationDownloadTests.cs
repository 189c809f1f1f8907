namespace Tests.Game.App;

public sealed class ConfigurationDownloadTests : LineTest
{
    readonly List<string> reports = [];

    public ConfigurationDownloadTests()
    {
        Assert.NotNull(WebRequestController.Instance);
        Log.Written += Note;
    }

    public override void Dispose()
    {
        Log.Written -= Note;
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
    public void A_broken_section_is_reported_by_name_and_the_others_serve(string section, string nonsense)
    {
        Proxy.Reply = (200, $$"""{"{{section}}":{{nonsense}},"MysteryboxConfig":[{"id":"sent"}],"VisitConfig":{"id":"sent"},"ItemsConfig":[{"id":"sent"}]}""");
        var state = new RuntimeSystemInitializedScriptable("configuration");
        new SceneObject("start").Add<InitializeScriptableDatabasesSystem>(start => start.initializationState = state);
        RunUntil(() => state.Data.hasCompletedInitialization);
        Assert.True(state.Data.hasSuccessfullyInitialized);
        Assert.StartsWith($"settings \"{section}\"", Assert.Single(reports.Distinct()));
        Assert.Equal("sent", Containers.Get<SettingsVisitCityScriptable>().Data.id);
        Assert.NotNull(Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById("sent"));
        Assert.NotNull(Containers.Get<DatabaseItemsScriptable>().GetItemById("sent"));
        // stored settings replace sections that are broken or missing
        Assert.NotEmpty(Containers.Get<DatabaseAuctionsScriptable>().auctions);
        Assert.NotNull(Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("gallery_path"));
        Assert.NotEmpty(Containers.Get<DatabaseLotsScriptable>().Containers);
        Assert.NotEmpty(Containers.Get<DatabaseStatueBuildingsScriptable>().Containers);
        Assert.Equal("gallery", Containers.Get<SettingsGalleryScriptable>().Data.id);
    }
}
