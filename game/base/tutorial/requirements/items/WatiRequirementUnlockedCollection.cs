namespace Vantor.Tutorial.Requirements;

/// <summary>Met while no new collection is being presented.</summary>
public class WatiRequirementUnlockedCollection : WaitRequirementsBase, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
}
