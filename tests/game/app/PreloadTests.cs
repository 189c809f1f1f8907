namespace Tests.Game.App;

public sealed class PreloadTests : WorldTest
{
    [Fact]
    public void LoadAgain_loads_only_the_operation_with_the_given_path()
    {
        // two operations of the same feature
        const string lampPath = "lighthouse/lamp", hornPath = "lighthouse/horn";
        var lamp = AddLoader(lampPath);
        var horn = AddLoader(hornPath);

        var preload = GameData.PreloadState;
        preload.LoadAgain(lampPath);
        Assert.Equal(1, lamp.LoadCount);
        Assert.Equal(0, horn.LoadCount);

        var isLampLoaded = preload.CheckLoadedEndpoint(lampPath);
        var isHornLoaded = preload.CheckLoadedEndpoint(hornPath);
        Assert.True(isLampLoaded);
        Assert.False(isHornLoaded);
    }

    /// <summary>Adds an operation that loads data in advance.</summary>
    static CountingLoader AddLoader(string path)
    {
        var loader = new CountingLoader(path);
        GameData.PreloadState.preloadEndpointsData.Add(new(new PreloadConfigData(loader, path, featureName: "lighthouse")));
        return loader;
    }

    /// <summary>Counts how often its data is loaded, and reports each load as successful.</summary>
    sealed class CountingLoader(string path) : Vantor.ILoad
    {
        public int LoadCount;

        public Task Load()
        {
            LoadCount++;
            GameData.PreloadState.SetSuccessfulLoad(path);
            return Task.CompletedTask;
        }
    }
}
