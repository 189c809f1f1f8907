namespace Vantor;

/// <summary>People work in a building that isn't idle.</summary>
public class AtWorkComponent : BaseBuildingActivityComponent
{
    public BaseBuildingActivityComponent idle = null!;

    public override bool CheckActivity() => !idle.CheckActivity();
}
