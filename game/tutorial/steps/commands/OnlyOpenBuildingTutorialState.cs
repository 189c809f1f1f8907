namespace Vantor.Tutorial;

/// <summary>Allows only a certain building or city object to be opened from now on.</summary>
public class OnlyOpenBuildingTutorialState : CommandTutorialState
{
    public BuildingType buildingType = BuildingType.NONE;
    public BuildingStatus buildingStatus = BuildingStatus.NONE;
    public BuildingTargetId buildingTargetId = new();
    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;

    protected override void Command()
    {
        tutorialStage.AddUndoAction(nameof(TriggerOnlyOpenTypeBuilding),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyOpenTypeBuilding(BuildingType.NONE)));
        Send(new TriggerOnlyOpenTypeBuilding(buildingType, buildingStatus, buildingTargetId.GetBuildingTargetId(), cityInteractableObjectType));
    }
}
