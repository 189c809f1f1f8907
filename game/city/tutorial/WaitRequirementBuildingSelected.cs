namespace Vantor.Tutorial.Requirements;

public class WaitRequirementBuildingSelected : WaitRequirementsBase
{
    public BuildingType buildingType;

    protected override bool CheckRequirementIsComplete() =>
        DataContainers.Get<RuntimeCityReferencesScriptable>().Data.SelectedBuilding?.GetBuildingType() == buildingType;
}
