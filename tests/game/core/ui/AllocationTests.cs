namespace Tests.Game.Core.Ui;

public sealed class AllocationTests : UiTest
{
    [Fact]
    public void Idle_city_and_interface_allocate_no_memory()
    {
        BuildCity();
        TopHudBuilder.Build(Screen);
        var column = Screen.AddColumn();
        AddAnimatedBars(column);
        AddLockedButton(column);

        // only the first steps may allocate memory
        StepWorld(400);
        var allocatedBytes = MeasureAllocatedBytes(() => RunFramesWithoutTime(100));
        Assert.Equal(0, allocatedBytes);
    }

    void BuildCity()
    {
        new InputFeature().AddTo(World);
        World.Window = Device;
        var city = CityModelBuilder.BuildExampleCityWithCamera().Object;
        city.Add<InputPhysicsController>();
        city.Add<DynamicResolution>();
    }

    /// <summary>Adds bars that update themselves in each frame.</summary>
    static void AddAnimatedBars(SceneObject column)
    {
        column.AddProgressBarWithMarks().CreateTrailItems(amountTrailItems: 4, startAtTheTip: false);
        column.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        column.AddComparisonBars(Theme.Green, Theme.GreenBottom).fillBar.SetTargetFillValue(0.5f);
    }

    /// <summary>Adds a button that waits until the player has reached level 99.</summary>
    static void AddLockedButton(SceneObject column)
    {
        var requiredLevel = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" };
        column.AddFeatureButton("league", "League").SetRequirements(requiredLevel, setCanUnlock: true);
    }
}
