namespace Tests.Game.Workshops;

public sealed class WorkshopAllocationTests : WorldTest
{
    const int MeasuredSteps = 300;

    [Theory]
    [InlineData(BuildingType.CLEANING)]
    [InlineData(BuildingType.REPAIRSHOP)]
    [InlineData(BuildingType.COLLEGE)]
    [InlineData(BuildingType.DISMANTLE)]
    [InlineData(BuildingType.ASSEMBLE)]
    [InlineData(BuildingType.FLEAMARKET)]
    [InlineData(BuildingType.GLOBALMARKET)]
    public void Open_building_interior_allocates_no_memory_per_step(BuildingType type)
    {
        FeatureLoader.AddAllFeatures(World);
        StandaloneScenes.OpenInterior(World, type);
        RunUntil(() => World.Scenes.Find<BaseBuildingMenu>() is { Object.IsActiveInHierarchy: true });

        // waits ten seconds, until one of the machines has finished its work
        StepWorld(600);

        // measures each step on its own, without the clock, because advancing the clock allocates memory
        var allocatedBytes = new long[MeasuredSteps];
        for (var step = 0; step < MeasuredSteps; step++)
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            World.Step();
            World.EndFrame();
            allocatedBytes[step] = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        }

        // countdowns may allocate memory once a second, so only the median must be 0
        var median = allocatedBytes.Order().ElementAt(MeasuredSteps / 2);
        Assert.Equal(0, median);
    }
}
