namespace Vantor.Tutorial.Requirements;

/// <summary>No new set is being presented.</summary>
public class WatiRequirementUnlockedCollection : WaitRequirementsBase, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() => !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
}
