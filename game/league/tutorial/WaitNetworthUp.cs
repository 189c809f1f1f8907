namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: no new net worth level is waiting to be celebrated.</summary>
public class WaitNetworthUp : WaitRequirementsBase, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeNetworthLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
