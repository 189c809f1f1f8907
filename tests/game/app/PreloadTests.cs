namespace Tests.Game.App;

public sealed class PreloadTests : WorldTest
{
    [Fact]
    public void LoadAgain_loads_only_the_operation_with_the_given_path()
    {
        var lamp = new CountingLoader("lighthouse/lamp");
        var horn = new CountingLoader("lighthouse/horn");
        var preload = GameData.PreloadState;
        preload.preloadEndpointsData.AddRange(
        [
            new(new(lamp, "lighthouse/lamp", featureName: "lighthouse")),
            new(new(horn, "lighthouse/horn", featureName: "lighthouse")),
        ]);

        preload.LoadAgain("lighthouse/lamp");
        Assert.Equal(1, lamp.LoadCount);
        Assert.Equal(0, horn.LoadCount);
        Assert.True(preload.CheckLoadedEndpoint("lighthouse/lamp"));
        Assert.False(preload.CheckLoadedEndpoint("lighthouse/horn"));
    }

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
