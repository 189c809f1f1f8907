namespace Vantor.Tutorial.Requirements;

/// <summary>No new level waits to be celebrated.</summary>
public class WaitLevelUp : WaitRequirementsBase, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
