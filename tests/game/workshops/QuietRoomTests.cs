namespace Tests.Game.Workshops;

public sealed class QuietRoomTests : WorldTest
{
    const int Steps = 300;

    [Theory]
    [InlineData(BuildingType.CLEANING)]
    [InlineData(BuildingType.REPAIRSHOP)]
    [InlineData(BuildingType.COLLEGE)]
    [InlineData(BuildingType.DISMANTLE)]
    [InlineData(BuildingType.ASSEMBLE)]
    [InlineData(BuildingType.FLEAMARKET)]
    [InlineData(BuildingType.GLOBALMARKET)]
    public void Machines_run_without_making_anything_anew(BuildingType type)
    {
        Features.AddAllTo(World);
        StandaloneScenes.OpenInterior(World, type);
        RunUntil(() => World.Scenes.Find<BaseBuildingMenu>() is { Object.ActiveInHierarchy: true });
        // waits until one of the machines has finished
        Step(2 * Steps);
        var allocated = new long[Steps];
        for (var step = 0; step < Steps; step++)
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
            var before = GC.GetAllocatedBytesForCurrentThread();
            World.Step();
            World.EndFrame();
            allocated[step] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        // uses the median, because countdowns allocate memory once a second
        Assert.Equal(0, allocated.Order().ElementAt(Steps / 2));
    }
}
