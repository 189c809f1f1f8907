namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while the game isn't presenting a new collection.</summary>
public class WatiRequirementUnlockedCollection : WaitRequirementsBase, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
}
