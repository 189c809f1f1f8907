namespace Vantor;

/// <summary>The rule for a building at work. It applies when the rule for the idle building doesn't.</summary>
public class WorkingBuildingActivityRule : BaseBuildingActivityComponent
{
    public BaseBuildingActivityComponent idleRule = null!;

    public override bool CheckActivity() => !idleRule.CheckActivity();
}
