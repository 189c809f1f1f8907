namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: the player has selected a pin of a certain type on the map.</summary>
public class WatiRequirementGameplayPin : WaitRequirementsBase
{
    public MapPinType mapPinType;

    protected override bool CheckRequirementIsComplete() =>
        GameData.MapPins.selectedPin?.gameplayPinData.mapPinType == mapPinType;
}
