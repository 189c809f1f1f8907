namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while the popup about new collections is closed.</summary>
public class WatiRequirementUnlockedCollection : WaitRequirementsBase, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
}
