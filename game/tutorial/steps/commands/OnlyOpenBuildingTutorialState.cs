namespace Vantor.Tutorial;

/// <summary>A tutorial step after which the player can only open a certain building or object of the city, until the stage ends.</summary>
public class OnlyOpenBuildingTutorialState : ImmediatelyEndingTutorialState
{
    public BuildingType buildingType = BuildingType.NONE;
    public BuildingStatus buildingStatus = BuildingStatus.NONE;
    public BuildingTargetId buildingTargetId = new();
    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;

    protected override void RunCommand()
    {
        tutorialStage.EnsureUndoAction(nameof(TriggerOnlyOpenTypeBuilding),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyOpenTypeBuilding(BuildingType.NONE)));
        Send(new TriggerOnlyOpenTypeBuilding(buildingType, buildingStatus, buildingTargetId.GetBuildingTargetId(), cityInteractableObjectType));
    }
}
