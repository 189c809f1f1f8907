namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: no new net worth level is waiting to be celebrated.</summary>
public class WaitNetworthUp : WaitRequirementsBase, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() => !GameData.Get<RuntimeNetworthLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
