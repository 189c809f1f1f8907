namespace Tests.Game.App;

public sealed class PreloadTests : WorldTest
{
    [Fact]
    public void Operations_named_by_their_paths_are_loaded_each_by_itself()
    {
        var (lamp, horn) = (new CountingLoader("lighthouse/lamp"), new CountingLoader("lighthouse/horn"));
        var preload = DataContainers.Get<RuntimePreloadScriptable>().Data;
        preload.preloadEndpointsData.AddRange([new(new(lamp, "lighthouse/lamp", "lighthouse")), new(new(horn, "lighthouse/horn", "lighthouse"))]);
        preload.LoadAgain("lighthouse/lamp");
        Assert.Equal((1, 0, true, false),
            (lamp.LoadCount, horn.LoadCount, preload.CheckLoadedEndpoint("lighthouse/lamp"), preload.CheckLoadedEndpoint("lighthouse/horn")));
    }

    sealed class CountingLoader(string path) : Vantor.ILoad
    {
        public int LoadCount;

        public Task Load()
        {
            LoadCount++;
            DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(path);
            return Task.CompletedTask;
        }
    }
}
