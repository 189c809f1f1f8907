namespace Vantor.Tutorial.Requirements;

/// <summary>A full set has earned a statue that stands nowhere yet.</summary>
public class WaitRequirementStatue : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => City.HasStatueToPlaceInTheCity(Containers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData);
}
