namespace Tests.Game.Core.Ui;

public sealed class AllocationTests : UiTest
{
    [Fact]
    public void Idle_city_and_interface_allocate_no_memory()
    {
        // shows a city, and the bar at the top of the screen
        new InputFeature().AddTo(World);
        World.Window = Device;
        var town = CityModelBuilder.BuildExampleCityWithCamera().Object;
        town.Add<InputPhysicsController>();
        town.Add<DynamicResolution>();
        TopHudBuilder.Build(Screen);

        // adds bars that update themselves in each frame
        var column = Screen.AddColumn();
        column.AddMilestoneProgressBar().CreateTrailItems(amountTrailItems: 4, startAtTheTip: false);
        column.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        column.AddComparisonBars(Theme.Green, Theme.GreenBottom).fillBar.SetTargetFillValue(0.5f);

        // adds a button that waits until the player has reached level 99
        var requiredLevel = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        column.AddFeatureButton("league", "League").SetRequirements(requiredLevel, setCanUnlock: true);

        // the first steps may allocate memory, but the following ones must not
        StepWorld(400);
        var allocatedBytes = MeasureAllocatedBytes(() => RunFramesWithoutTime(100));
        Assert.Equal(0, allocatedBytes);
    }
}
