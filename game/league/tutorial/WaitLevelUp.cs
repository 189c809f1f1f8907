namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: no new player level is waiting to be celebrated.</summary>
public class WaitLevelUp : WaitRequirementsBase, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() => !Containers.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
