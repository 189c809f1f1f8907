namespace Vantor.Tutorial.Requirements;

/// <summary>Waits until the player has earned a statue that isn't placed anywhere.</summary>
public class WaitRequirementStatue : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        City.HasStatueToPlaceInTheCity(DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData);
}
