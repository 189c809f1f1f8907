namespace Vantor.Tutorial.Requirements;

/// <summary>Waits until the player has selected a pin of the given type.</summary>
public class WatiRequirementGameplayPin : WaitRequirementsBase
{
    public MapPinType mapPinType;

    protected override bool CheckRequirementIsComplete() =>
        DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.selectedPin?.gameplayPinData.mapPinType == mapPinType;
}
