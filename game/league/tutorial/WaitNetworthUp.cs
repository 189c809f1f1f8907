namespace Vantor.Tutorial.Requirements;

/// <summary>No new level of net worth waits to be celebrated.</summary>
public class WaitNetworthUp : WaitRequirementsBase, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeNetworthLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
