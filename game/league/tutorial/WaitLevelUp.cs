namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: no new player level is waiting to be celebrated.</summary>
public class WaitLevelUp : WaitRequirementsBase, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() => !GameData.Get<RuntimeLevelUpScriptable>().Data.IsAvailableToLevelUp();
}
