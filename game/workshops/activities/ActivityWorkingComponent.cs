namespace Vantor;

/// <summary>The rule that applies while a building isn't idle.</summary>
public class ActivityWorkingComponent : BaseBuildingActivityComponent
{
    public BaseBuildingActivityComponent idle = null!;

    public override bool CheckActivity() => !idle.CheckActivity();
}
