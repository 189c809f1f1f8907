namespace Vantor.Tutorial.Requirements;

/// <summary>A pin of a kind is chosen.</summary>
public class WatiRequirementGameplayPin : WaitRequirementsBase
{
    public MapPinType mapPinType;

    protected override bool CheckRequirementIsComplete() => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.selectedPin?.gameplayPinData.mapPinType == mapPinType;
}
