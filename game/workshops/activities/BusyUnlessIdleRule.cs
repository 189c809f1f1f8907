namespace Vantor;

/// <summary>Makes a building in the city look busy whenever its <see cref="idleRule"/> doesn't apply.</summary>
public class BusyUnlessIdleRule : BaseBuildingActivityComponent
{
    public BaseBuildingActivityComponent idleRule = null!;

    public override bool CheckActivity() => !idleRule.CheckActivity();
}
