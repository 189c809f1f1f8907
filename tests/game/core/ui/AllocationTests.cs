namespace Tests.Game.Core.Ui;

public sealed class AllocationTests : UiTest
{
    [Fact]
    public void Idle_city_and_interface_allocate_no_memory()
    {
        new InputFeature().AddTo(World);
        World.Window = Device;
        var town = CityModelBuilder.BuildExampleCityWithCamera().Object;
        town.Add<InputPhysicsController>();
        town.Add<DynamicResolution>();
        TopHudBuilder.Build(Screen);

        // adds parts of the interface that update themselves
        var column = Screen.AddColumn();
        column.AddMilestoneProgressBar().CreateTrailItems(4, startAtTheTip: false);
        column.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        column.AddComparisonBars(Theme.Green, Theme.GreenBottom).fillBar.SetTargetFillValue(0.5f);
        column.AddFeatureButton("league", "League").SetRequirements(
            new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" }, setCanUnlock: true);

        // only the first steps may allocate memory
        StepWorld(400);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(100)));
    }
}
