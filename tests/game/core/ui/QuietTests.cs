namespace Tests.Game.Core.Ui;

public sealed class QuietTests : UiTest
{
    [Fact]
    public void Nothing_is_allocated_while_nothing_happens()
    {
        new InputFeature().AddTo(World);
        World.Window = Device;
        var town = TownBuilder.Build().Object;
        town.Add<InputPhysicsController>();
        town.Add<DynamicResolution>();
        TopHud.Build(Screen);
        var column = Screen.Column();
        column.Trail().CreateTrailItems(4, startAtTheTip: false);
        column.BarWithMovingIcon("flag", Theme.Blue, Theme.BlueBelow);
        column.ComparisonBars(Theme.Green, Theme.GreenBelow).fillBar.SetTargetFillValue(0.5f);
        column.FeatureButton("league", "League").SetRequirements(
            new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "99" }, setCanUnlock: true);
        Step(400);
        Assert.Equal(0, MeasureAllocation(() => RunFramesWithoutTime(100)));
    }
}
